#pragma once

#include "devices/base/device_link.h"
#include "persistence/macro_layouts.h"

// The macros of the older keyboards on their way: report 14, whole or in two halves. A record names its
// profile and its key itself. Reading leaves the record unchanged when it fails; writing passes over a macro
// that the keyboard has already.
bool read_keyboard_macro(device_link &device, bool halved, macro_data_t &macro);
void write_keyboard_macro(device_link &device, bool halved, const macro_data_t &macro);
void assume_keyboard_macro(device_link &device, bool halved, const macro_data_t &macro); // it has it already
