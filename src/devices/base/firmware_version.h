#pragma once

#include "devices/base/device_link.h"

struct fw_info_t {
    int mcu_ver = 0; // as a decimal number, 105 for 1.05
    int dfu_ver = 0; // the boot loader's; 0 when the product does not tell
    quint8 language_region = 0; // the keyboard's layout; 255: not known yet
};

// Asks a device for its firmware version in the way of its product. False when it did not answer.
bool get_firmware_version(device_link &device, int product_type, fw_info_t &info);

// The same, for ten seconds if need be.
bool wait_for_firmware_version(device_link &device, int product_type, fw_info_t &info);
