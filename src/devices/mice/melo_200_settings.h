#pragma once

#include "devices/mice/command_protocol.h"

// Each setting of the Melo 200 has its own question and its own command. The mouse also keeps two blocks for
// the suite: the colours as the user chose them, and a check code that spares reading all the rest.
namespace melo_200
{
bool read_settings(device_link &device, mouse_contents &read);
bool write_settings(device_link &device, mouse_contents &wanted);
QMap<QByteArray, QByteArray> as_held(const mouse_contents &contents);

constexpr char profile_command[] = "current profile"; // its name among those
QByteArray stage_command(const mouse_contents &contents, int profile, int stage);
} // namespace melo_200
