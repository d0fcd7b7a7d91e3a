#pragma once

#include "foundation/interface.h"

#include <QString>

class monitor_device_i;

// What stands beside the kernel in the monitor. A service is made in monitor/services.cpp; the kernel asks
// all of them for these faces and those of monitor_kernel.h and volume.h, and does without what is not there.

// The pop-up that says that something newer is there.
class update_notice_i : public interface_i
{
public:
    static constexpr guid iid{"{D16F3A8C-92E5-47B1-A04C-7B8E5D2F6013}"};

    virtual void show() = 0;
};

// Shows a value on the screen for a moment.
class value_indicator_i : public interface_i
{
public:
    static constexpr guid iid{"{58E2C6B9-0D7A-4F31-9C84-E1A3B5F70D26}"};

    virtual void show(double value, double maximum, double minimum, const QString &text) = 0;
};

struct long_warning {
    QString title;
    QString first_text, first_link;
    QString second_text, second_link;
    QString check_text; // the box is kept as notes::macro_warning_dismissed of the Vask XP Air
};

// Warns that macros must be imported again. Returns at once; while one warning is open, no other is shown.
class long_warning_i : public interface_i
{
public:
    static constexpr guid iid{"{3C9E7B14-A6D5-4F28-B1E0-82D4F6A9C357}"};

    virtual void show(const long_warning &texts) = 0;
    virtual void close() = 0;
};

struct battery_icon {
    QString picture; // empty: no icon
    QString tool_tip;
};

struct battery_popup {
    QString picture; // of the device
    int picture_height = 0; // 0: its own
    bool is_linked = true;
    int percent = 0;
    int minutes_left = 0;
};

// Shows the batteries of devices: each may have an icon in the notification area, and a pop-up.
class battery_display_i : public interface_i
{
public:
    static constexpr guid iid{"{7A41C0E3-58D2-4B96-A7F1-3E9C6B20D845}"};

    virtual void set_icon(monitor_device_i *device, const battery_icon &icon) = 0;
    virtual void fill_popup(monitor_device_i *device, const battery_popup &content) = 0;
    virtual void set_popup_visible(monitor_device_i *device, bool is_visible) = 0; // once it was filled
    virtual void forget(monitor_device_i *device) = 0; // before it goes
};
