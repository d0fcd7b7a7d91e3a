#pragma once

#include "devices/base/device_link.h"

struct pro_keyboard_model;

// What only the keyboard itself knows. For maintenance.

// What a new keyboard holds goes into "default.dat" in the user's folder.
void capture_default_data(device_link &device, const pro_keyboard_model &model);

// The times and switches of a Kaldor2 Mini Air, into its record. One that it does not tell stays as it was.
void read_wireless_settings(device_link &device, QByteArray &settings);
