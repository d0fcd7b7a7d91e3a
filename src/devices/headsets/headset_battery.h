#pragma once

#include "contracts/monitor_services.h"

// The tray icon of a wireless headset.
inline battery_icon headset_battery_icon(const char *picture, const QString &tool_tip)
{
    return {QString("://image/HB300/Headset-Icon_%1.png").arg(picture), tool_tip};
}
