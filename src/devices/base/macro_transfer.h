#pragma once

#include "devices/base/device_link.h"
#include "persistence/macro_layouts.h"

// Macros on their way to a device and back. A record names its profile and its key itself. Reading leaves the
// record unchanged when it fails; writing passes over a macro that the device has already.

// Says which macro the next read gives. If that fails, it would be another one.
bool select_device_macro(device_link &device, const QByteArray &request);

// Of the first generation, in two reports.
bool read_device_macro(device_link &device, quint8 report, int profile, int key, macro_data_t &macro);
bool write_device_macro(device_link &device, quint8 report, const macro_data_t &macro);
void assume_device_macro(device_link &device, quint8 report, const macro_data_t &macro); // it has it already

// Of mice that play macros by themselves, in one.
bool read_device_macro(device_link &device, quint8 report, int profile, int key, mouse_macro_info_t &macro);
bool write_device_macro(device_link &device, quint8 report, const mouse_macro_info_t &macro,
    int time_to_store); // ms, that the mouse needs after it said that it is done
void assume_device_macro(device_link &device, quint8 report, const mouse_macro_info_t &macro);
