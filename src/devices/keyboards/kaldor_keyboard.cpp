#include "devices/keyboards/kaldor_keyboard.h"

#include "contracts/monitor_kernel.h"

kaldor_keyboard_c::kaldor_keyboard_c(const keyboard_model &model)
    : table_keyboard_c(model)
    , device_face<os_power_status_listener_i>(this)
{
    m_keys.expect_macros();
}

void kaldor_keyboard_c::on_hid_report(const QByteArray &report)
{
    enum function : quint8 { macro_key = 0x03, media_key = 0x0B, light_level = 0x0C, typing = 0xFB };
    constexpr int size = 5;
    if (report.size() != size)
        return;
    const quint8 value = quint8(report[3]);
    const quint8 state = quint8(report[4]);
    switch (quint8(report[2])) {
    case macro_key:
        if (value >= 1 && value <= m_macros[current_profile()].size())
            m_keys.play_macro(value - 1, state, m_macros[current_profile()][value - 1]);
        break;
    case media_key: // the keyboard types them itself; here only the sounds of the volume are wanted
        if (value != 38 && value != 39)
            return;
        break;
    case light_level:
        if (shows_common_effect())
            return;
        break;
    case typing:
        if (state)
            play_typing_sound();
        break;
    }
    table_keyboard_c::on_hid_report(report);
}

// --- light ---

// The keyboard counts in steps: none, none, 48, 51, 54 ... 240, 245, 250, 255.
static quint8 step_of(int brightness)
{
    if (brightness <= 0 || brightness > 255)
        return 0;
    return quint8(brightness > 240 ? 67 + (brightness - 241) / 5 : 2 + std::max(0, brightness - 46) / 3);
}

orva_effect_controller_i *kaldor_keyboard_c::effects()
{
    return kernel() ? kernel()->effect_controller() : nullptr;
}

quint8 kaldor_keyboard_c::light_value(int at)
{
    return quint8(table(keyboard_item::backlight)[current_profile()][at]);
}

// In this mode the keyboard shows the effects that go across devices, in the brightness of all devices.
bool kaldor_keyboard_c::shows_common_effect()
{
    constexpr int common_effect = 9;
    return effects() && light_value(m_model.light.effect_at) == common_effect;
}

QByteArray kaldor_keyboard_c::light_report(bool is_dark)
{
    const quint8 level = effects() ? step_of(effects()->brightness()) : light_value(m_model.light.level_at);
    const char report[] = {19, 8, is_dark, 0, is_dark, char(level), 0, 0};
    return QByteArray(report, sizeof report);
}

// With the display the keyboard goes dark.
void kaldor_keyboard_c::on_os_power_status(int state)
{
    enum { off = 0, dimmed = 2 };
    if (state == dimmed || std::exchange(m_is_dark, state == off) == (state == off))
        return;
    m_worker.run(set_features({light_report(m_is_dark)}));
}

QVector<QByteArray> kaldor_keyboard_c::farewell_reports()
{
    QVector<QByteArray> reports = table_keyboard_c::farewell_reports();
    if (m_is_dark)
        reports.prepend(light_report(false));
    return reports;
}
