#pragma once

#include "contracts/monitor_services.h"
#include "devices/base/device_face.h"

struct battery_state {
    int percent = 0;
    bool is_charging = false;
};

battery_icon mouse_battery_icon(const battery_state &battery); // a picture for every ten percent

// What the user has chosen in the device's settings.
struct battery_wishes {
    bool shows_icon = false;
    int warns_at = -1; // the pop-up comes at this percentage and below; -1: never
};

struct battery_rules {
    battery_state first = {.percent = 50}; // until the device has told
    std::function<QByteArray()> news; // for the configuration program; each family has its own form
    std::function<battery_wishes()> wishes;
    std::function<battery_icon(const battery_state &)> icon = mouse_battery_icon;

    QString picture = {}; // of the device, in the pop-up
    int picture_height = 0; // 0: its own
    std::function<int(int percent)> minutes_left = {};
};

// The battery of a device. The family asks for it, with a device_poll, or hears of it, and says so here;
// window, smart keys, tray icon and pop-up follow.
class device_battery final : public device_face<wireless_device_i>
{
public:
    device_battery(monitor_device_c &device, battery_rules rules);
    ~device_battery();

    void take(const battery_state &told); // warns once in the life of the device object, as long as it is low
    void tell_gui(); // also when something else in the news has changed, such as the link
    void update_icon();

    // For families that warn by rules of their own. Filling the pop-up does not show it again.
    void show_popup();
    void fill_popup(bool is_linked = true);
    void close_popup();

    int battery_level() override { return m_state.percent; }
    bool is_charging() override { return m_state.is_charging; }

private:
    battery_display_i *display() const;

    monitor_device_c &m_device;
    const battery_rules m_rules;
    battery_state m_state;
    bool m_has_warned = false;
};
