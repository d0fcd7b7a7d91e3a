#pragma once

#include "devices/base/device_sounds.h"
#include "devices/base/owed_apply.h"
#include "devices/base/program_watch.h"
#include "devices/base/started_device.h"
#include "devices/base/stored_profile_list.h"
#include "foundation/share_memory.h"
#include "products/base/common_state.h"

#include <QTimer>

// A device in the monitor, with its settings: they are kept in a file, shown and changed by the configuration
// program, and reset. It knows no protocol. A family derives once, names its state, and says how each step
// reaches the hardware; what the device can do beyond that are members, which follow the signals by
// themselves:
//
//     m_fields.add(m_buttons);                                  // in the constructor
//     void read_device_info() override { m_worker.run(...); }
//     void write_changes() override { m_worker.run(...); }
//     device_light m_light{*this, ...};                         // or a wireless_link, a device_battery ...
//
// Each apply and each reset is answered exactly once, however it ends.
class monitor_device_c : public started_device_c, protected common_device_state
{
    Q_OBJECT
public:
    explicit monitor_device_c(int product_type);
    ~monitor_device_c() override;

    void on_receiving_cmd(const ipc_data_s &record) final;

    // For the families whose hardware knows such things.
    void activate_driver_status(bool) override { }
    bool get_dpi_levels(int *) override { return false; }
    void on_recviving_flipshift(char) override { }
    void on_parl_lock_aim(char, char) override { }
    void on_recviving_flipshift_lock_unlock(char) override { }

    // For the family and its members.
    common_device_state &state() { return *this; }
    field_list &fields() { return m_fields; }
    device_sounds &sounds() { return m_sounds; }
    int current_profile() const { return m_profile.current; }
    bool is_applying() const { return m_applies > 0; }
    bool is_busy() const { return m_is_resetting || is_applying(); }

    virtual bool takes_changes() const { return is_ready(); }
    virtual bool follows_programs() { return true; } // with its profile, at the moment

    using command_handler = std::function<void(const QByteArray &shared_data)>;
    void on_command(quint32 command, command_handler act) { m_commands[command] = std::move(act); }
    void send_to_gui(int command, const QByteArray &bytes);
    void send_all_data_to_plexa();
    void tell_partners(); // the maker's other programs, of the device and its DPI levels
    void tell_of_failure(); // the user

    void switch_profile(int profile, bool from_device);
    virtual void write_changes() { } // brings the device in line with the state

    // Around each writing of an apply, whose lighting, polls and keys wait for it.
    void begin_apply();
    void end_apply();

    // Whether the receiver reaches its unit, which may sleep. Nothing for a device without a receiver.
    std::optional<bool> reaches_unit() const { return m_reaches_unit; }
    void set_reaches_unit(bool reaches_unit);

    void finish_reset(); // the device has its factory settings, whoever began it
    void fail_reset();

signals:
    void state_sent(); // to the configuration program, which may want to hear more
    void settings_replaced(); // by those of the file or of the configuration program
    void apply_started();
    void apply_finished();
    void reset_finished();
    void profile_leaving();
    void profile_switched();

protected:
    // Where the base has a part in a step, the family calls it.
    virtual QByteArray write_state() const { return m_fields.write(); } // for the configuration program
    virtual QByteArray write_profile() const { return write_all(m_profile); } // likewise, after a switch
    virtual bool read_state(record_reader &in) { return m_fields.read(in); } // from an apply; all or nothing
    virtual void follow_profile(bool /* from_device */) { } // the current one is another now

    virtual void send_reset(); // the product's reset report; ends in finish_reset or fail_reset
    virtual bool read_reset_state(record_reader &in) { return m_fields.read(in); }
    virtual void assume_factory_state() { } // tells the link that the device holds the state as it is now
    virtual void forget_kept_settings() { } // otherwise: those that only the computer has, before the read
    virtual void after_driver_reset() { }

    void after_read_device_info() override;
    void load_settings() override;
    void tell_first_state() final;
    virtual void save_settings() { save_settings_to(settings_path()); }
    void save_settings_to(const QString &path);
    void write_owed(const owed_apply::listener &then = {});

    field_list m_fields;
    device_sounds m_sounds{*this};
    stored_profile_list m_stored_profiles;
    owed_apply m_owed{*this};

private:
    void request_change(std::function<void()> change);
    void answer(); // one apply or reset

    void apply_settings();
    bool take_over(const QByteArray &data);
    void write_and_save();
    void start_reset(const QByteArray &data);
    void end_reset();

    share_memory_pool_c m_pool;
    std::map<quint32, command_handler> m_commands; // the family's own
    program_watch m_program_watch{*this};

    std::optional<bool> m_reaches_unit;
    bool m_is_resetting = false;
    int m_applies = 0; // under way
    int m_unanswered = 0; // applies and resets for which the configuration program waits
    int m_refused = 0; // of those: they came during a reset, and are answered with it
    QByteArray m_reset_data;
    QTimer m_reset_limit;
};
