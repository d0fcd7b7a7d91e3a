#pragma once

#include <QStringList>

// What the log says about the steps of a device's life. Families that have words of their own change them.
// %1 is the name of the product; a text may have several lines, or none.
struct life_cycle_log {
    const char *firmware = // supported, found, and the boot loader's
        "Device : Device = %1, PLEXA supported FW = %2, Current device FW = %3, dfu_ver = %4";
    const char *no_firmware = "Device : Device = %1, read device FW version failed";
    const char *other_firmware = "PLEXA supported FW != Current device FW";
    const char *auto_reset = "monitor_device_c::check_auto_reset()";
    const char *read = "After %1 read device infor";
    const char *apply = "Device : On device apply setting\ndevice = %1";
    const char *reset = "(monitor_device_c)Device : On device reseting\n(monitor_device_c)device = %1";
    const char *reset_done = "%1 device reset finish";
};

void log_product(int product_type, QString text, const QStringList &further_arguments = {});
