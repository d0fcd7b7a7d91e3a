#pragma once

#include <QCoreApplication>

// What the monitor itself says to the user, in his language: data/translations/.
inline QString get_monitor_text(const char *english)
{
    return QCoreApplication::translate("monitor_kernel_c", english);
}
