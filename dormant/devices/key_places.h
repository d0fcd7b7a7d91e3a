#pragma once

#include "devices/base/lighting_device.h"

// Helps to describe a new keyboard. Given the order in which its firmware lists the keys, it looks up each
// code of "default_hid_code.txt" and writes the places to "key_pos_mapping.txt", both in the user's folder.
void generate_key_pos_mapping(const QByteArray &key_order);

// A number for a new zone of a device, from the lowest to 10000. -1 while the device has no layout.
int free_zone_id(const orva_device_base_c::zone_map &zones, int lowest);
