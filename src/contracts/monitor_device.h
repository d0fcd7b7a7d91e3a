#pragma once

#include "foundation/interface.h"
#include "foundation/product_types.h"

#include <QString>

class monitor_kernel_i;
struct ipc_data_s;

// What became of a report: the device's own answer to it.
enum report_result : quint8 { report_done = 1, report_failed = 2, report_busy = 3 };

// A device that the monitor owns. All calls come on the main thread.
class monitor_device_i : public interface_i
{
public:
    static constexpr guid iid{"{3DA1F247-54BD-4A32-A93F-84B843D7046A}"};

    virtual void set_device_path(const QString &path) = 0;
    virtual QString device_path() = 0;
    virtual bool is_firmware_version_ok() = 0; // the device told its version
    virtual void init(monitor_kernel_i *kernel) = 0; // returns at once; the device becomes ready later
    virtual bool is_reading_device_info() = 0;
    virtual monitor_kernel_i *kernel() = 0;
    virtual int product_type() = 0;
    virtual quint16 vendor_id() = 0;
    virtual quint16 product_id() = 0;

    // Both wait for the device: they belong on its own thread.
    virtual quint8 hid_set_feature(const void *report, int length, int delay) = 0; // report_result
    virtual bool hid_get_feature(void *report, int length) = 0; // byte 0 names the report

    virtual void activate_driver_status(bool active) = 0;
    virtual int mcu_version() = 0;
    virtual int dfu_version() = 0;
    virtual void on_receiving_cmd(const ipc_data_s &record) = 0;
    virtual void stop_filter_thread() = 0; // the device's thread ends, whatever the device does
    virtual void stop_macro_thread() = 0;

    // For and from the devices of the sync peer.
    virtual bool get_dpi_levels(int *levels) = 0; // five, of the current profile
    virtual void on_recviving_flipshift(char key_state) = 0; // 0 pressed
    virtual void on_parl_lock_aim(char function, char key_state) = 0;
    virtual void on_recviving_flipshift_lock_unlock(char value) = 0;
};

class mouse_device_i : public interface_i
{
public:
    static constexpr guid iid{"{8C221D81-11FB-44AF-B7BD-8E5EA1228CA4}"};

    virtual void on_wheel_change_dpi(bool up) = 0; // to the next enabled stage
};

// Answered by devices that take part in the sync with the maker's other programs.
class parl_device_i : public interface_i
{
public:
    static constexpr guid iid{"{F05F6B43-B899-4B00-899C-D0400312C794}"};
};

class wireless_device_i : public interface_i
{
public:
    static constexpr guid iid{"{7E9B1727-5F1C-4AFA-B4A5-8A9B20AD34AF}"};

    virtual int battery_level() = 0;
    virtual bool is_charging() = 0;
};

// Answered by devices that take part in the automatic DPI calibration.
class automatic_dpi_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{8868B9B3-493B-4D75-971B-BBBDE8C4BD2C}"};

    virtual void on_dpi_automatic_calibrate_finish(bool add_dpi) = 0;
};

enum display_power_e : int { MONITOR_OFF = 0, MONITOR_OPEN = 1, MONITOR_DIMMED = 2 };

class os_power_status_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{6B1EDEF3-9FF3-4859-92D9-2580083FA819}"};

    virtual void on_os_power_status(int state) = 0;
};

// Answered by a mouse that tells whether it is also connected over Bluetooth.
class bluetooth_link_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{C3A97E14-5B28-4D6F-8E02-91F4B7D0A635}"};

    virtual void set_bt_link_state(bool is_linked) = 0;
};

// Answered by the receiver of a headset: while the headset is also on its cable, it charges.
class hb300rx_plugin_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{E05803A5-DD6A-4589-BC66-61E399E97008}"};

    virtual void set_charging(bool is_charging) = 0;
};
