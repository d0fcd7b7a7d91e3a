#pragma once

#include "contracts/monitor_services.h"

// The tray icon and the pop-up of a battery, as a device sees them.
struct shown_battery final : battery_display_i {
    battery_icon icon;
    battery_popup popup;
    int popups = 0;

    void *query_interface(const guid &id) override { return find_interface<battery_display_i>(this, id); }
    void release() override { }
    void set_icon(monitor_device_i *, const battery_icon &now) override { icon = now; }
    void fill_popup(monitor_device_i *, const battery_popup &content) override { popup = content; }
    void set_popup_visible(monitor_device_i *, bool is_visible) override { popups += is_visible; }
    void forget(monitor_device_i *) override { icon = {}; }
};
