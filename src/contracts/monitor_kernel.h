#pragma once

#include "contracts/common_data.h"
#include "foundation/interface.h"

#include <QByteArray>
#include <QRect>
#include <QVector>

class dinput_controller_i;
class keydeck_mgr_i;
class monitor_device_i;
class monitor_ipc_server_i;
class orva_effect_controller_i;
struct ipc_data_s;

// The heart of the monitor, as devices, modules and pop-ups see it. It also answers listener_mgr_i,
// language_listener_mgr_i, message_center_owner_i, and what stands below it here and in volume.h.
// Everything here belongs to the main thread. A service that is not there is null.
class monitor_kernel_i : public interface_i
{
public:
    static constexpr guid iid{"{9169DC44-DECE-477E-A8DE-BDF7BEE0D78B}"};

    virtual void init() = 0;

    virtual int device_count() = 0;
    virtual monitor_device_i *device_at(int index) = 0;
    virtual monitor_device_i *find_device(quint16 vendor, quint16 product) = 0;
    virtual monitor_device_i *find_device_by_type(quint16 vendor, int product_type) = 0; // or its sibling

    virtual monitor_ipc_server_i *ipc_server() = 0;
    virtual void send_data(int channel, int command, const QString &text) = 0;
    virtual void post_parl_message(int id, const QByteArray &bytes) = 0;
    virtual void on_receiving_cmd(const ipc_data_s &record) = 0;
    virtual void sync_device_list() = 0; // tells the GUI

    // Products whose firmware is the one that the suite supports.
    virtual void add_fw_ok_product(int product_type) = 0;
    virtual void remove_fw_ok_product(int product_type) = 0;
    virtual bool is_fw_ok_product(int product_type) = 0;
    virtual void show_update_notify() = 0;

    virtual void set_language(int language) = 0;
    virtual int language() = 0;
    virtual void send_language(int language) = 0; // to the firmware-upgrade module

    virtual void after_device_apply(monitor_device_i *device) = 0; // unlocks the GUI
    virtual void send_device_parl_info(monitor_device_i *device) = 0;
    virtual void set_value(int key, int value) = 0; // goes to the GUI with the device list
    virtual void set_parl_data(const QByteArray &record) = 0;
    virtual void send_parl_device_info(quint16 product) = 0;
    virtual void flush_parl_data() = 0;

    virtual timer_data_t *find_timer(int id) = 0;
    virtual QVector<macro_group_t> *macro_list() = 0;
    virtual common_data_t *common_data() = 0;
    virtual keydeck_mgr_i *keydeck_mgr() = 0;
    virtual void open_plexa() = 0; // starts the configuration program
    virtual dinput_controller_i *dinput_controller() = 0;
    virtual void show_value_indicator(int value, int maximum, int minimum, const QString &text) = 0;
    virtual void step_dpi_all(bool up) = 0;

    virtual void on_lock_status(int status) = 0;
    virtual void on_os_power_status(int state) = 0; // display_power_e
    virtual int windows_release_id() = 0;

    virtual orva_effect_controller_i *effect_controller() = 0;
    virtual int broadcast_brightness(monitor_device_i *caller) = 0;
    virtual void on_macros_joined(monitor_device_i *device) = 0; // the list may have some of its macros now
    virtual void rehook_keyboard() = 0;
    virtual void send_cursor_rect(bool enable, const QRect &rect) = 0; // to the device service
};

// What the monitor's message center tells, without a payload.
enum monitor_news : uint {
    updates_are_known = 0, // a search has ended, with or without a find
    window_has_closed = 1, // that of the configuration program
};

// Devices start in the background: the kernel hears here when one has told its firmware version, or has not
// done so in time (is_firmware_version_ok). Only then it knows whether to keep the object.
class device_start_observer_i : public interface_i
{
public:
    static constexpr guid iid{"{5D0C1C5E-7C0B-4A53-9C64-1B3E0F3D8A21}"};

    virtual void on_device_checked(monitor_device_i *device) = 0;
};

// Plays macros on the computer for devices that do not play them themselves. A record is a macro_data_t.
class macro_player_i : public interface_i
{
public:
    static constexpr guid iid{"{B7E3A1D4-2F58-4E0B-8C1D-6A9F4D2E7B53}"};

    virtual void expect_macros(monitor_device_i *device) = 0; // early, so that its first key is not lost
    virtual void on_macro_key(
        monitor_device_i *device, int key, int key_state, const QByteArray &record) = 0; // state 0: pressed
    virtual void on_new_functions(monitor_device_i *device) = 0; // ends the macros that wait for their key
    virtual void stop_macros(monitor_device_i *device) = 0; // before the device goes
};

// Battery reports of wireless devices; the kernel passes them to the smart keys.
class battery_status_observer_i : public interface_i
{
public:
    static constexpr guid iid{"{45FC8CF2-2022-400A-9925-B56BF95EED2F}"};

    virtual void on_battery_status(monitor_device_i *device, int level, bool charging) = 0;
};

// Keys pressed anywhere on the desktop, as HID usages and without auto-repeat.
class hook_key_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{E74DEF6E-A6D8-47BF-83C4-A1049F4EE6C9}"};

    virtual void on_key_down(int usage) = 0;
    virtual void on_key_up(int usage) = 0;
};
