#pragma once

#include "devices/base/device_battery.h"
#include "devices/base/wireless_link.h"
#include "devices/mice/color_gate.h"
#include "devices/mice/command_protocol.h"
#include "products/mice/command_mouse_model.h"

// Keeps an eye on a command mouse: whether its receiver reaches it, its radio signal and its battery. What it
// finds stands in the mouse's records, and window, tray icon and pop-up follow.
class mouse_watch final : public device_face<os_power_status_listener_i>
{
public:
    mouse_watch(monitor_device_c &device, const command_protocol &protocol, wireless_records &records,
        const mouse_records &settings, color_gate &colors, std::function<void(bool is_linked)> on_link);

    wireless_link &link() { return m_link; }
    void schedule(); // the questions that are due from now on
    void take(const mouse_status &status);
    void on_os_power_status(int state) override;

private:
    link_rules make_link_rules();
    battery_rules make_battery_rules();
    void add_polls();
    void on_link_changed(bool is_linked);
    bool is_receiver() const { return m_device.product_type() == m_model.receiver; }

    monitor_device_c &m_device;
    const command_mouse_model &m_model;
    const command_protocol &m_protocol;
    wireless_records &m_records;
    const mouse_records &m_settings;
    color_gate &m_colors;
    const std::function<void(bool is_linked)> m_on_link;

    wireless_link m_link{m_device, make_link_rules()};
    std::optional<device_battery> m_battery;
    struct status_poll {
        command_protocol::poll row; // with the times that are left
        std::optional<device_poll> timer;
    };
    std::list<status_poll> m_polls;
};
