#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/base/report_functions.h"
#include "devices/keyboards/table_keyboard.h"
#include "platform/clock.h"

// What the user does on the keyboard and the computer has to know.

namespace
{
enum function : quint8 {
    light_level = 0x0C,
    light_speed = 0xCB,
    light_effect = 0xCE,
};
constexpr quint8 down = 0xFF; // a wheel; 1: up
} // namespace

void table_keyboard_c::on_hid_report(const QByteArray &report)
{
    static constexpr report_function<table_keyboard_c> functions[] = {
        {0x04, &table_keyboard_c::on_recording_report},
        {light_level, &table_keyboard_c::on_light_report},
        {0x19, &table_keyboard_c::on_typing_report},
        {0xCA, &table_keyboard_c::on_dpi_report},
        {light_speed, &table_keyboard_c::on_light_report},
        {0xCD, &table_keyboard_c::on_microphone_report},
        {light_effect, &table_keyboard_c::on_light_report},
    };
    constexpr int size = 5;
    if (report.size() != size)
        return;
    run_report_function(*this, functions, report);
    keyboard_device_c::on_hid_report(report);
}

void table_keyboard_c::on_typing_report(const QByteArray &report)
{
    if (report[4] == 1)
        play_typing_sound();
}

void table_keyboard_c::on_dpi_report(const QByteArray &report)
{
    const quint8 direction = quint8(report[3]);
    if (kernel() && (direction == 1 || direction == down))
        kernel()->step_dpi_all(direction == 1);
}

void table_keyboard_c::on_microphone_report(const QByteArray &report)
{
    constexpr int step = 2; // percent
    auto *control = query<volume_control_i>(kernel());
    if (!control)
        return;
    const int change = quint8(report[3]) == down ? -step : step;
    const int volume = std::clamp(control->volume(VT_MICROPHONE) + change, 0, 100);
    control->set_volume(VT_MICROPHONE, volume);
    kernel()->show_value_indicator(volume, 100, 0, {});
}

// The keyboard has done it already.
void table_keyboard_c::on_light_report(const QByteArray &report)
{
    constexpr int merging_time = 50; // ms
    constexpr quint8 no_effect = 5;
    const quint8 function = quint8(report[2]);
    const quint8 value = quint8(report[3]);
    const auto &[effect_at, speed_at, level_at] = m_model.light;
    const int at = function == light_level ? level_at : function == light_speed ? speed_at : effect_at;
    if (!at || (function == light_effect && value == no_effect))
        return;
    QByteArray &record = table(keyboard_item::backlight)[current_profile()];
    if (quint8(record[at]) == value)
        return;
    record[at] = char(value);
    on_table_changed(m_model.place_of(keyboard_item::backlight), current_profile());
    m_light_news.insert(function == light_level ? MSC_GET_BACK_LIGHT
            : function == light_speed           ? MSC_GET_BACK_SPEED
                                                : MSC_GET_BACK_EFFECT);
    if (!m_light_timer.isActive())
        m_light_timer.start(real_ms(merging_time));
}

void table_keyboard_c::tell_light()
{
    constexpr int saving_delay = 1000; // ms; users turn the wheel for a while
    if (m_light_news.empty())
        return;
    for (const int command : std::exchange(m_light_news, {}))
        send_to_gui(command, write_all(table(keyboard_item::backlight)[current_profile()]));
    if (m_model.is_kept_on_computer && !m_saving_timer.isActive())
        m_saving_timer.start(real_ms(saving_delay));
}
