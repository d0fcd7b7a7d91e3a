#pragma once

#include "devices/base/device_link.h"

struct radio_model;

// What a receiver is asked before the radio library may be loaded, in feature report 6 of 30 bytes. Byte 3 of
// the answer is 0 while it works, and 8 when it has succeeded.
//
//     06 00 00 04, then 06 00 00 05    byte 13: the mouse is there
//     06 01 35 07                      bytes 11 to 14: the version of its firmware
//
// Gives that version; nothing when the mouse is away, or falls asleep meanwhile.
std::optional<int> ask_for_mouse(device_link &device, const radio_model &model);
