#pragma once

#include "devices/base/device_battery.h"
#include "devices/base/device_poll.h"
#include "devices/mice/radio_light.h"

// Asks a radio mouse for its battery, whether it charges, and behind a receiver for the strength of its
// signal. Window, tray icon, pop-up and the mouse's light follow.
class radio_battery
{
public:
    radio_battery(const radio_light::mouse_parts &mouse, qint8 &level, radio_light &light);

    void on_link_changed();

private:
    struct reading {
        int percent;
        int voltage;
    };

    battery_rules make_rules();
    void start();
    void on_reading(const reading &told);
    void on_charging(bool is_charging);
    void take(const battery_state &state);
    void note_for_testers(const reading &told, bool is_new_level) const;
    bool is_receiver() const { return m_mouse.device.product_type() == m_mouse.model.receiver; }

    const radio_light::mouse_parts m_mouse;
    qint8 &m_level;
    radio_light &m_light;
    qint8 m_signal = 100;
    int m_voltage = 0;
    device_battery m_battery;
    device_poll m_level_poll;
    device_poll m_charging_poll;
    device_poll m_signal_poll;
};
