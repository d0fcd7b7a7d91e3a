#pragma once

#include "devices/base/device_link.h"
#include "products/keyboards/pro_keyboard_records.h"

// How records and macros travel to and from a newer keyboard, on the device's thread. Feature report 4
// {4, profile, selector, 0} selects a record, {4, profile, wire, layer} the macro of a key; it is then read
// under its own number. Read back, report 4 tells what became of the last request.
namespace pro_transfer
{
constexpr report_rules rules = {.select_size = 4, .status_size = 4, .status_tries = 100};
constexpr int first_wire = pro_keyboard_model::first_wire;

bool read_selected(device_link &device, int profile, int selector, int macro_layer, QByteArray &report);
void read_records(device_link &device, pro_keyboard_records &records);
kaldor_macro_t read_macro(
    device_link &device, const pro_keyboard_model &model, int profile, const key_entry &entry);
void write_changes(device_link &device, pro_keyboard_records records);
qint8 read_color_state(device_link &device);
} // namespace pro_transfer
