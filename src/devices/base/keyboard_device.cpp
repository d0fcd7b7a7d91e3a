#include "devices/base/keyboard_device.h"

#include "devices/base/report_functions.h"
#include "foundation/system_helpers.h"

#include <QRandomGenerator>

void keyboard_device_c::on_hid_report(const QByteArray &report)
{
    static constexpr report_function<keyboard_device_c> functions[] = {
        {0x01, &keyboard_device_c::on_profile_switch_report},
        {0x07, &keyboard_device_c::on_open_program_report},
        {0x08, &keyboard_device_c::on_device_reset_report},
        {0x0B, &keyboard_device_c::on_media_key_report},
        {0x0D, &keyboard_device_c::on_timer_start_report},
        {0x0E, &keyboard_device_c::on_timer_stop_report},
        {0x10, &keyboard_device_c::on_open_plexa_key},
        {0x11, &keyboard_device_c::run_os_function_or_quick_launch},
        {0xEF, &keyboard_device_c::on_power_report},
        {0xFF, &keyboard_device_c::on_parl_key_report},
    };
    run_report_function(*this, functions, report);
}

// --- sounds ---

// The same recording never comes twice in a row.
void keyboard_device_c::play_typing_sound()
{
    static const char *const themes[] = {"", "Clicksound", "Schreibmaschine", "Laser-Beam", "Scifi-Sound"};
    constexpr int recordings = sizeof m_typing / sizeof *m_typing;
    const quint8 theme = m_sound_feedback[current_profile()].theme;
    if (is_busy() || theme == 0 || theme >= std::size(themes))
        return;
    m_last_typed = (m_last_typed + QRandomGenerator::global()->bounded(1, recordings)) % recordings;
    m_typing[m_last_typed].play(
        get_app_dir() + QString("wave/typing_sound/%1_%2.wav").arg(themes[theme]).arg(m_last_typed + 1),
        m_profile_datas[current_profile()].volume);
}

void keyboard_device_c::on_power_report(const QByteArray &report)
{
    constexpr int wakes_up = 1;
    constexpr int falls_asleep = 2;
    const kb_sound_fb_data_t &wanted = m_sound_feedback[current_profile()];
    if (report[1] == wakes_up && wanted.wake_up)
        play_sound("wakeup_sound");
    if (report[1] == falls_asleep && wanted.sleep)
        play_sound("sleep_sound");
}

// Two of the switches that all devices have stand with the keyboard's own.
void keyboard_device_c::take_over_sound_switches()
{
    for (int profile = 0; profile < profile_count; ++profile) {
        quint8 &switches = m_sound_datas[profile].switches;
        const kb_sound_fb_data_t &wanted = m_sound_feedback[profile];
        switches &= quint8(~(macro_sound | profile_sound));
        switches |= (wanted.macros & 1 ? macro_sound : 0) | (wanted.profiles & 1 ? profile_sound : 0);
    }
}

void keyboard_device_c::load_settings()
{
    monitor_device_c::load_settings();
    take_over_sound_switches();
}

void keyboard_device_c::write_changes()
{
    take_over_sound_switches();
    monitor_device_c::write_changes();
}
