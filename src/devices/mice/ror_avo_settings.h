#pragma once

#include "devices/mice/command_protocol.h"

// A profile of the Vask Ror Avo is written in five pages, of which only the first names it, and read after it
// was selected. So an apply that changes anything writes every profile whole.
namespace ror_avo
{
bool read_settings(device_link &device, mouse_contents &read);
bool read_main_settings(device_link &device, mouse_contents &read); // without buttons, macros and power
bool write_settings(device_link &device, mouse_contents &wanted);
void switch_profile(device_link &device, const mouse_contents &held, bool from_device);
QMap<QByteArray, QByteArray> as_held(const mouse_contents &contents);
} // namespace ror_avo
