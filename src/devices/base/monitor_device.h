#pragma once

#include "contracts/monitor_device.h"
#include "devices/base/device_sounds.h"
#include "devices/base/device_worker.h"
#include "devices/base/firmware_version.h"
#include "foundation/component_registry.h"
#include "foundation/listener.h"
#include "foundation/share_memory.h"
#include "persistence/fields.h"
#include "products/base/common_state.h"
#include "products/base/stored_profile.h"

#include <QTimer>

// A record that the device keeps, as it should be. The block is one of the model's table.
struct device_record {
    const report_block &block;
    int profile;
    QByteArray bytes;
};
using device_record_list = std::vector<device_record>; // in the order of writing

// The base of every device object in the monitor: the device's thread, its state and where it travels, and
// what its keys do on the computer. A family names its state and says how it is read and written:
//
//     halm_device_c() : mouse_device_c(product::halm_black) { m_fields.add(m_buttons); ... }
//     void read_device_info() override { mouse_device_c::read_device_info(); m_worker.run(...); }
//     device_record_list device_records() override { ... }    // what an apply writes when it differs
//
// All of this belongs to the main thread and returns at once; the device is reached only in jobs of the
// worker. Until it is ready, commands of the configuration program wait.
class monitor_device_c : public QObject,
                         public monitor_device_i,
                         public listener_i,
                         protected common_device_state
{
public:
    explicit monitor_device_c(int product_type);
    ~monitor_device_c() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<monitor_device_i, listener_i>(this, id);
    }
    void release() override { delete this; }
    void on_mgr_released(listener_mgr_i *) override { m_kernel = nullptr; }

    void set_device_path(const QString &path) override;
    QString device_path() override { return m_path; }
    bool is_firmware_version_ok() override { return m_is_firmware_read; }
    void init(monitor_kernel_i *kernel) override;
    bool is_reading_device_info() override { return m_stage == stage::reading; }
    monitor_kernel_i *kernel() override { return m_kernel; }
    int product_type() override { return m_product_type; }
    quint16 vendor_id() override { return maker_vendor_id; }
    quint16 product_id() override;
    quint8 hid_set_feature(const void *report, int length, int delay) override;
    bool hid_get_feature(void *report, int length) override;
    void activate_driver_status(bool active) override;
    int mcu_version() override { return m_firmware.mcu_ver; }
    int dfu_version() override { return m_firmware.dfu_ver; }
    void on_receiving_cmd(const ipc_data_s &record) override;
    void stop_filter_thread() override;
    void stop_macro_thread() override;
    bool get_dpi_levels(int *) override { return false; }
    void on_recviving_flipshift(char key_state) override;
    void on_parl_lock_aim(char, char) override { }
    void on_recviving_flipshift_lock_unlock(char value) override;

protected:
    // What a family does in its own way. Where the base has a part in it, the family calls it first.
    virtual void check_firmware(); // ends in on_firmware_read
    virtual void read_device_info(); // the first read: jobs whose results go into the members
    virtual void after_read_device_info(); // the device is ready
    virtual device_record_list device_records() { return {}; }
    virtual void write_changes(); // the state was taken over: brings the device in line with it
    virtual void on_hid_report(const QByteArray &) { } // input reports with id 3
    virtual void on_profile_id_changed(int profile, bool from_device);
    virtual void before_device_apply() { }
    virtual void after_device_apply() { }
    virtual void before_driver_reset() { }
    virtual void after_driver_reset();
    virtual QVector<QByteArray> farewell_reports(); // the last words to a device that stays connected
    virtual QByteArray driver_status_report(quint8 status); // whether the suite looks after the device

    void write_records(const device_record_list &records); // those that differ from what the device has
    void bring_profile(); // to a device that holds only one, before it is told to use it

    void on_firmware_read(bool is_read, const fw_info_t &firmware);
    void start_reading();

    virtual void load_settings();
    virtual void save_settings();
    QString settings_path() const;
    QString updater_notes() const; // the file in which the firmware updater leaves word

    // News for the configuration program, with the bytes in shared memory.
    void send_to_gui(int command, const QByteArray &bytes);
    void send_all_data_to_plexa();
    void on_record_changed(const report_block &block, int profile, const QByteArray &bytes); // by the device

    // What keys do on the computer. A report is an input report of 5 bytes; shorter ones do nothing.
    // Byte 3 names the key, byte 4 is 0 when it was pressed.
    void on_profile_change_report(const QByteArray &report);
    void on_profile_switch_report(const QByteArray &report);
    void on_device_reset_report(const QByteArray &report);
    void on_open_program_report(const QByteArray &report);
    void on_quick_launch_report(const QByteArray &report);
    void on_media_key_report(const QByteArray &report);
    void on_timer_start_report(const QByteArray &report);
    void on_timer_stop_report(const QByteArray &report);
    void on_parl_key_report(const QByteArray &report);
    void on_horizontal_scroll_report(const QByteArray &report);
    void on_open_plexa_key(const QByteArray &);
    void run_os_function_or_quick_launch(const QByteArray &report); // byte 1 names the function
    void run_os_function(int code);
    enum launch_kind { launch_program = 49, launch_file = 50, launch_address = 51 };
    void run_quick_launch(int kind, int key);

    void play_sound(const QString &name) { m_sounds.play(name); }
    void play_profile_sound(int profile);
    bool has_sound(sound_switch which) const;

    int current_profile() const { return m_profile.current; }
    bool is_ready() const { return m_stage == stage::ready; }
    bool knows_driver() const { return m_knows_driver; }
    bool is_busy() const { return m_is_resetting || m_applies > 0; }
    bool is_keyboard() const;
    int key_of(const QByteArray &report) const;
    quint8 language_region() const { return m_firmware.language_region; } // the layout of a keyboard

    device_worker m_worker;
    field_list m_fields;

    std::vector<component_ptr<profile_i>> m_stored_profiles;
    int m_held_profile = 0; // by a device that holds only one

private:
    enum class stage { checking, reading, ready, refused };

    void find_path();
    void log_firmware() const;
    bool is_firmware_supported() const;
    void accept_firmware();
    void refuse_firmware();
    void find_keyboard_layout();
    void start_first_read();
    void finish_first_read();
    void run_waiting_commands();

    void apply_settings(const QByteArray &data);
    bool take_over(const QByteArray &data);
    void finish_apply();
    void start_reset(const QByteArray &data);
    void finish_reset();
    void end_reset();
    void fail_reset();
    void tell_of_failure();
    void write_stored_profiles(QIODevice &device) const;
    void read_stored_profiles(record_reader &in);
    void set_device_active(bool active);
    QByteArray profile_report() const;
    void write_profile_record();

    void update_program_watch();
    void on_program_watch();
    void on_countdown();
    void reset_button_timers();

    int m_product_type;
    monitor_kernel_i *m_kernel = nullptr;
    share_memory_pool_c m_pool;
    QString m_path;

    stage m_stage = stage::checking;
    bool m_is_firmware_read = false;
    fw_info_t m_firmware;
    bool m_knows_driver = false; // the device was told that the suite looks after it
    bool m_is_auto_resetting = false; // asked for by the settings, before the first read
    bool m_is_resetting = false;
    int m_applies = 0; // under way
    QByteArray m_reset_data;
    QTimer m_reset_limit;
    std::vector<std::function<void()>> m_waiting; // commands that came before the device was ready
    bool m_is_change_waiting = false; // among them, for which the configuration program is locked

    device_sounds m_sounds;
    QTimer m_program_timer;

    struct countdown {
        int profile;
        int key;
        bool is_announced;
    };
    std::optional<countdown> m_countdown;
    QTimer m_countdown_timer;
};
