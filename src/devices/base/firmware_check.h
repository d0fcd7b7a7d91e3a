#pragma once

#include "devices/base/firmware_version.h"

class monitor_device_i;
struct life_cycle_log;

// Compares the firmware version of a device with the one that the suite supports, and tells the kernel:
// whether the product is in order, and whether the user is offered an update.
class firmware_check
{
public:
    firmware_check(monitor_device_i &device, const life_cycle_log &log)
        : m_device(device)
        , m_log(log)
    {
    }

    bool judge(const std::optional<fw_info_t> &told); // all of it; true when the device is to be served

    // The steps, for families that have more to consider.
    void take(const std::optional<fw_info_t> &told); // keeps it, logs it, and names it to the kernel
    bool is_supported() const;
    void mark_in_order();
    void offer_update(int product_type); // unless one is under way

    bool is_told() const { return m_is_told; }
    const fw_info_t &info() const { return m_info; }

private:
    void find_keyboard_layout();

    monitor_device_i &m_device;
    const life_cycle_log &m_log;
    fw_info_t m_info;
    bool m_is_told = false;
};
