#pragma once

#include "devices/keyboards/led_channel.h"
#include "devices/keyboards/lit_keys.h"
#include "devices/keyboards/table_keyboard.h"

// The Kaldor keyboards, with a light in each key: a coloured one, or in the plain Kaldor a white one. The
// computer plays their macros.
//
// Record 13 says how the keys shine. In some of its modes the keyboard sees to that, in the others the suite
// sends frames on an interface of their own. Report 19 tells which of them it is:
//
//     13 08 <the suite> 00 <all dark> <brightness> 00 00
class kaldor_keyboard_c final : public table_keyboard_c, public device_face<os_power_status_listener_i>
{
public:
    explicit kaldor_keyboard_c(const keyboard_model &model);

    void activate_driver_status(bool active) override;
    void on_os_power_status(int state) override;

protected:
    void read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    QVector<QByteArray> farewell_reports() override;

private:
    bool has_colors() const { return m_model.light.kind == keyboard_light_kind::colored_keys; }
    int mode() { return light_value(m_model.light.effect_at); }
    bool shows_common_effect();
    QByteArray light_report(bool is_by_suite, bool is_dark = false);

    light_rules make_light_rules();
    light_plan plan();
    lit_keys::description describe_keys();
    QByteArray colored_frame(const orva_device_base_c::zone_map &zones);
    QByteArray white_frame(const orva_device_base_c::zone_map &zones);

    void on_knob(quint8 direction, bool is_for_brightness);
    void change_common_brightness();

    lit_keys m_lit_keys{*this};
    led_channel m_leds;
    device_light m_light;
    int m_shown_mode = -1;
    bool m_is_dark = false; // as the display is
    int m_turned = 0; // brightness that the knob has gathered
    QTimer m_knob_timer;
};
