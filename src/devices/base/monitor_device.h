#pragma once

#include "contracts/monitor_device.h"
#include "devices/base/device_sounds.h"
#include "devices/base/device_worker.h"
#include "devices/base/firmware_check.h"
#include "devices/base/life_cycle_log.h"
#include "devices/base/program_watch.h"
#include "devices/base/stored_profile_list.h"
#include "foundation/listener.h"
#include "foundation/share_memory.h"
#include "products/base/common_state.h"

#include <QTimer>

// The life of a device in the monitor: it starts, becomes ready, takes settings, is reset, and leaves. It
// knows no protocol. A family derives once, names its state, and says how each step reaches the hardware;
// what the device can do beyond that are members, which follow the signals by themselves:
//
//     m_fields.add(m_buttons);                                  // in the constructor
//     void read_device_info() override { m_worker.run(...); }
//     void write_changes() override { m_worker.run(...); }
//     device_light m_light{*this, ...};                         // wireless_link, device_battery,
//     held_profile
//
// All of this belongs to the main thread and returns at once; the device is reached only in jobs of the
// worker. While it starts, commands of the configuration program wait. Each apply and each reset is answered
// exactly once, however it ends.
class monitor_device_c : public QObject,
                         public monitor_device_i,
                         public listener_i,
                         protected common_device_state
{
    Q_OBJECT
public:
    explicit monitor_device_c(int product_type);
    ~monitor_device_c() override;

    void *query_interface(const guid &id) final;
    void release() final { delete this; }
    void on_mgr_released(listener_mgr_i *) override { m_kernel = nullptr; }

    void set_device_path(const QString &path) override;
    QString device_path() override { return m_path; }
    bool is_firmware_version_ok() override { return m_firmware.is_told(); }
    void init(monitor_kernel_i *kernel) override;
    bool is_reading_device_info() override { return m_stage == stage::reading; }
    monitor_kernel_i *kernel() override { return m_kernel; }
    int product_type() override { return m_product_type; }
    quint16 vendor_id() override { return maker_vendor_id; }
    quint16 product_id() override;
    quint8 hid_set_feature(const void *report, int length, int delay) override;
    bool hid_get_feature(void *report, int length) override;
    int mcu_version() override { return m_firmware.info().mcu_ver; }
    int dfu_version() override { return m_firmware.info().dfu_ver; }
    void on_receiving_cmd(const ipc_data_s &record) final;
    void stop_filter_thread() final;
    void stop_macro_thread() override;

    // For the families whose hardware knows such things.
    void activate_driver_status(bool) override { }
    bool get_dpi_levels(int *) override { return false; }
    void on_recviving_flipshift(char) override { }
    void on_parl_lock_aim(char, char) override { }
    void on_recviving_flipshift_lock_unlock(char) override { }

    // For the family and its members.
    device_worker &worker() { return m_worker; }
    common_device_state &state() { return *this; }
    field_list &fields() { return m_fields; }
    device_sounds &sounds() { return m_sounds; }
    firmware_check &firmware() { return m_firmware; }
    QString settings_path() const;
    int current_profile() const { return m_profile.current; }
    bool is_ready() const { return m_stage == stage::ready; }
    bool is_busy() const { return m_is_resetting || m_applies > 0; }

    virtual bool follows_programs() { return true; } // with its profile, at the moment

    void add_face(const guid &id, void *face) { m_faces.emplace_back(id, face); } // see device_face.h
    using command_handler = std::function<void(const QByteArray &shared_data)>;
    void on_command(quint32 command, command_handler act) { m_commands[command] = std::move(act); }
    void send_to_gui(int command, const QByteArray &bytes);
    void send_all_data_to_plexa();
    void tell_partners(); // the maker's other programs, of the device and its DPI levels
    void tell_of_failure(); // the user

    void switch_profile(int profile, bool from_device);
    void start_first_read();
    void wait_for_unit(); // the receiver is there, its device is not: the stored settings are shown
    void finish_reset(); // the device has its factory settings, whoever began it
    void fail_reset();

signals:
    void became_ready(); // after each first read
    void settings_replaced(); // by those of the file or of the configuration program
    void apply_started();
    void apply_finished();
    void reset_finished();
    void profile_leaving();
    void profile_switched();
    void leaving();

protected:
    // The start, step by step. Where the base has a part in a step, the family calls it.
    virtual bool start_auto_reset(); // after a firmware update; false when the family has none
    virtual void on_firmware_told(const std::optional<fw_info_t> &told); // ends in end_check
    virtual void start_listening() { } // to the input that the family hears: see listen
    virtual void start_serving() { start_first_read(); } // or a wireless link decides when
    virtual void read_device_info() { } // jobs whose results go into the members
    virtual void after_read_device_info() { } // the device is ready
    virtual void on_hid_report(const QByteArray &) { }

    virtual QByteArray write_state() const { return m_fields.write(); } // for the configuration program
    virtual QByteArray write_profile() const { return write_all(m_profile); } // likewise, after a switch
    virtual bool read_state(record_reader &in) { return m_fields.read(in); } // from an apply; all or nothing
    virtual void write_changes() { } // brings the device in line with the state
    virtual void follow_profile(bool /* from_device */) { } // the current one is another now

    virtual void send_reset(); // the product's reset report; ends in finish_reset or fail_reset
    virtual bool read_reset_state(record_reader &in) { return m_fields.read(in); }
    virtual void assume_factory_state() { } // tells the link that the device holds the state as it is now
    virtual void forget_kept_settings() { } // otherwise: those that only the computer has, before the read
    virtual void after_driver_reset() { }
    virtual device_worker::job farewell() { return {}; } // the last words to a device that stays connected

    virtual void load_settings();
    virtual void save_settings() { save_settings_to(settings_path()); }
    void save_settings_to(const QString &path);

    void end_check(bool is_served);
    void listen(int only_id = -1); // reports of the input collection go to on_hid_report
    device_link::report_handler input_handler(); // the same for a collection that the family opens itself

    device_worker m_worker;
    field_list m_fields;
    life_cycle_log m_log;
    device_sounds m_sounds{*this};
    firmware_check m_firmware{*this, m_log};
    stored_profile_list m_stored_profiles;

private:
    enum class stage { checking, away, reading, ready, refused };

    void find_path();
    void ask_for_firmware();
    void serve_when_possible();
    void run_waiting_commands();
    void when_started(std::function<void()> command);
    void request_change(std::function<void()> change);
    void answer(); // one apply or reset

    void apply_settings(const QByteArray &data);
    bool take_over(const QByteArray &data);
    void start_reset(const QByteArray &data);
    void end_reset();

    const int m_product_type;
    monitor_kernel_i *m_kernel = nullptr;
    share_memory_pool_c m_pool;
    QString m_path;
    std::vector<std::pair<guid, void *>> m_faces;
    std::map<quint32, command_handler> m_commands; // the family's own
    program_watch m_program_watch{*this};

    stage m_stage = stage::checking;
    bool m_is_accepted = false; // its firmware
    bool m_is_auto_resetting = false;
    bool m_is_resetting = false;
    int m_applies = 0; // under way
    int m_unanswered = 0; // applies and resets for which the configuration program waits
    int m_refused = 0; // of those: they came during a reset, and are answered with it
    QByteArray m_reset_data;
    QTimer m_reset_limit;
    std::vector<std::function<void()>> m_waiting; // what came while the device was starting
};
