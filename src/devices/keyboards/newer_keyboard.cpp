#include "devices/keyboards/newer_keyboard.h"

#include "contracts/monitor_kernel.h"
#include "keys/keyboard_layout.h"

void newer_keyboard_c::on_function_report(const function_report &report)
{
    enum function : quint8 {
        media_key = 0x0B,
        brightness = 0x0C,
        dpi_knob = 0xCA,
        effect_knob = 0xCC,
        microphone_knob = 0xCD,
        effect = 0xCE,
        power = 0xCF,
        assigned_function = 0xF1,
        typing = 0xFB,
        flip_shift = 0xFD,
        partner_key = 0xFF,
    };
    constexpr int up = 1, down = 0xFF, no_effect = 5, first_layer = 1;
    const quint8 value = report.value(), second = report.state();
    const bool is_turned = value == up || value == down;
    switch (report.function()) {
    case media_key: // the keyboard types them itself; here only the sounds of the volume are wanted
        if (value != 38 && value != 39)
            return;
        break;
    case brightness:
        return on_brightness_report(value, second == up);
    case dpi_knob:
        if (kernel() && is_turned)
            kernel()->step_dpi_all(value == up);
        return;
    case effect_knob:
        if (second == 0 && is_turned)
            light_input().on_step_event(value == up ? 2 : -2);
        return;
    case microphone_knob:
        return step_microphone_volume(value != down);
    case effect:
        if (value != no_effect)
            on_effect_report(value, second);
        return;
    case power:
        if (value == 1 || value == 2)
            on_power_change(value == 1);
        return;
    case assigned_function:
        if (report.at(6) != 1)
            m_keys.run_function(value, place_of(second, report.at(5)));
        return;
    case typing:
        light_input().on_key_state(second != 0, place_of(value, first_layer).key);
        if (second != 0)
            play_typing_sound();
        return;
    case flip_shift:
        return light_input().on_flip_shift(value == 1, key_id::caps_lock);
    case partner_key:
        return m_keys.act_on_partner({place_of(value, first_layer).key, first_layer}, second);
    }
    keyboard_device_c::on_hid_report(report.bytes);
}
