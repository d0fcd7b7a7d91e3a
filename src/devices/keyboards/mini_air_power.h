#pragma once

#include "devices/base/device_battery.h"
#include "devices/base/wireless_link.h"
#include "products/keyboards/mini_air_records.h"

// Battery and radio link of a Kaldor2 Mini Air. The keyboard counts as there while it tells its battery
// level: by itself, or after a while of silence when it is asked.
class mini_air_power
{
public:
    mini_air_power(monitor_device_c &device, mini_air_records &records, std::function<void()> on_return);

    void start() { m_link.start(); }
    bool is_linked() const { return m_link.is_linked(); }
    void read_state(); // charging and signal
    void take_notification(int level);
    void keep_live_bytes(); // of the wireless settings, whatever has replaced them
    void tell_gui() { m_battery.tell_gui(); }

private:
    link_rules rules_of_link();
    battery_rules rules_of_battery();
    void take_level(int level);
    void take_no_answer();
    void take_charging(std::optional<int> told);
    void take_signal(std::optional<int> told);

    monitor_device_c &m_device;
    mini_air_records &m_records;
    const std::function<void()> m_on_return;
    const bool m_is_behind_receiver;
    quint8 m_signal = 0;
    wireless_link m_link{m_device, rules_of_link()};
    device_battery m_battery{m_device, rules_of_battery()};
    device_poll m_charging_poll;
    device_poll m_signal_poll;
    QTimer m_silence;
};
