#pragma once

#include "contracts/volume.h"
#include "devices/base/numbered_reports.h"
#include "devices/keyboards/brightness_steps.h"
#include "devices/keyboards/keyboard_flip_shift.h"
#include "devices/keyboards/led_channel.h"
#include "devices/keyboards/lit_keys.h"
#include "devices/keyboards/newer_keyboard.h"
#include "products/keyboards/pro_keyboard_records.h"

// The newer keyboards. They keep five profiles and play their macros themselves; pro_transfer.h tells how the
// records travel. Beside those there are
//
//     0D 10 <speakers muted> <all dark> .. .. <brightness of all devices> ..
//     0E 05 <the suite is there> 00 00
//
// and frames on an interface of their own, in pieces of 64 bytes that begin with A1 and their number.
class pro_keyboard_c : public newer_keyboard_c,
                       public device_face<system_volume_listener_i>,
                       public device_face<os_power_status_listener_i>,
                       protected pro_keyboard_records
{
public:
    explicit pro_keyboard_c(const pro_keyboard_model &model);

    using monitor_device_c::query_interface;
    using monitor_device_c::release;
    void activate_driver_status(bool active) override;
    void on_recviving_flipshift(char key_state) override { m_flip_shift.set_pressed(key_state == 0); }
    void on_recviving_flipshift_lock_unlock(char value) override;
    void on_system_volume_changed(quint8 mute) override { set_state(muted_at, mute != 0); }
    void on_os_power_status(int state) override;

protected:
    enum state_place { muted_at = 2, dark_at = 3, brightness_at = 6 }; // in report 13

    void start_listening() override { listen(); }
    void read_device_info() override;
    void after_read_device_info() override;
    void write_changes() override;
    void after_driver_reset() override { activate_driver_status(true); }
    void follow_profile(bool from_device) override { m_profile_report.follow_switch(from_device); }
    void on_hid_report(const QByteArray &report) override;
    device_worker::job farewell() override;

    void forget_settings();
    void read_state_report();
    void sync_macros();
    void set_state(state_place at, quint8 value);
    key_place place_of(int wire, int layer) const override;
    orva_device_listener_c &light_input() override { return m_light.input(); }
    void on_brightness_report(quint8 level, bool is_up) override;
    void on_effect_report(quint8 effect, quint8 theme) override;
    void tell_brightness();
    virtual void follow_light(int at, quint8 value);

    QByteArray &light_record() { return m_tables[pro_keyboard_model::backlight][current_profile()]; }
    quint8 light_value(int at) { return quint8(light_record().at(at)); }
    int mode() { return light_value(m_model.effect_at); }
    const brightness_levels &levels() const { return m_model.kaldor2 ? kaldor2_levels : kaldor_levels; }
    quint8 common_level() const;
    void mirror_colors();
    virtual light_plan plan();
    virtual lit_keys::description describe_keys();
    virtual QByteArray compose(const orva_device_base_c::zone_map &zones);
    QMap<int, QColor> key_colors(const orva_device_base_c::zone_map &zones);

    profile_report m_profile_report{*this};
    keyboard_flip_shift m_flip_shift{m_worker, 16};
    lit_keys m_lit_keys{*this, !m_model.is_striped};
    led_channel m_leds{*this, {.logs_dropping = m_model.on_computer.has_value()}};
    device_light m_light;
    QByteArray m_state; // report 13; empty until it is read
    bool m_is_known = false; // the suite, to the keyboard
    bool m_is_dark = false; // as the display is
    int m_shown_mode = -1;
    int m_turned = 0; // brightness that the knob has gathered
    QTimer m_knob_timer;
};
