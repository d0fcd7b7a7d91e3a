#pragma once

#include "devices/base/device_worker.h"
#include "monitor/device_factory.h"

class request_fm_c;
class system_setup;

// Two headsets show up under the ids of their audio chip while their firmware is written. Only the chip knows
// which of them it is, and one can be served at a time.
class chip_headset
{
public:
    chip_headset();
    ~chip_headset();

    static constexpr device_identity ids = {0x0D8C, 0x0018};

    using object = component_ptr<monitor_device_i>;
    void ask(std::function<void(object)> then); // null when the chip does not answer
    void warn_of_second(); // returns when the user has closed the warning, or one of the two has gone

    // Where a system has driver packages, the chip maker's update driver may be left from an update and hide
    // the headset. The user is told, and the agent removes it: true when it is at work.
    bool remove_update_driver(system_setup &system);

    void close_warning();
    void forget();

private:
    void tell(const char *title, const char *text);

    std::unique_ptr<device_worker> m_worker;
    std::unique_ptr<request_fm_c> m_warning;
};
