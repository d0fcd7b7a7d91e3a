#include "devices/base/keyboard_device.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "contracts/volume.h"
#include "foundation/system_helpers.h"

#include <QRandomGenerator>

// Two ranges of keys have other numbers in the settings than in the reports.
static key_place partner_key(int key)
{
    return {key >= 170 && key <= 174 ? key - 170 : key >= 252 && key <= 254 ? key - 242 : key};
}

keyboard_device_c::keyboard_device_c(int product_type, bool has_own_sound_switches)
    : monitor_device_c(product_type)
{
    if (has_own_sound_switches)
        connect(
            this, &monitor_device_c::settings_replaced, this, &keyboard_device_c::take_over_sound_switches);
}

void keyboard_device_c::on_hid_report(const QByteArray &bytes)
{
    using enum report_action;
    static constexpr report_function functions[] = {{0x01, switch_profile}, {0x07, open_program},
        {0x08, reset_news}, {0x0B, media}, {0x0D, start_countdown}, {0x0E, stop_countdown},
        {0x10, open_plexa}};
    enum { wakes_up = 1, falls_asleep = 2 };
    const function_report report{bytes, 0};
    switch (report.function()) {
    case 0x11: // byte 1 names a function of the desktop, or what kind of thing to open
        if (report.is_press()) {
            m_keys.run_os_function(report.at(1));
            m_keys.quick_launch(report.at(1), report.key());
        }
        return;
    case 0xEF:
        if (report.at(1) == wakes_up || report.at(1) == falls_asleep)
            on_power_change(report.at(1) == wakes_up);
        return;
    case 0xFF:
        return m_keys.act_on_partner(partner_key(report.value()), report.state());
    }
    run_report_function(*this, m_keys, functions, report);
}

void keyboard_device_c::forget_common_settings()
{
    clear_profiles();
    static_cast<common_keyboard_state &>(*this) = {};
}

void keyboard_device_c::step_microphone_volume(bool up)
{
    constexpr int step = 2; // percent
    auto *control = query<volume_control_i>(kernel());
    if (!control)
        return;
    const int volume = std::clamp(control->volume(VT_MICROPHONE) + (up ? step : -step), 0, 100);
    control->set_volume(VT_MICROPHONE, volume);
    kernel()->show_value_indicator(volume, 100, 0, {});
}

bool keyboard_device_c::are_speakers_muted()
{
    auto *volume = query<volume_control_i>(kernel());
    return volume && volume->is_muted(VT_SYSTEM);
}

void keyboard_device_c::follow_activation()
{
    for (const bool is_on : {true, false})
        on_command(is_on ? CSC_ACTIVATE_DEVICE : CSC_DEACTIVATE_DEVICE, [this, is_on](const QByteArray &) {
            m_is_active = is_on;
            activate_driver_status(is_on);
        });
}

// --- sounds ---

// The same recording never comes twice in a row.
void keyboard_device_c::play_typing_sound()
{
    static const char *const themes[] = {"", "Clicksound", "Schreibmaschine", "Laser-Beam", "Scifi-Sound"};
    const int recordings = std::size(m_typing);
    const quint8 theme = m_sound_feedback[current_profile()].theme;
    if (is_busy() || theme == 0 || theme >= std::size(themes))
        return;
    m_last_typed = (m_last_typed + QRandomGenerator::global()->bounded(1, recordings)) % recordings;
    m_typing[m_last_typed].play(
        get_app_dir() + QString("wave/typing_sound/%1_%2.wav").arg(themes[theme]).arg(m_last_typed + 1),
        m_profile_datas[current_profile()].volume);
}

void keyboard_device_c::on_power_change(bool is_awake)
{
    const kb_sound_fb_data_t &wanted = m_sound_feedback[current_profile()];
    if (is_awake ? wanted.wake_up : wanted.sleep)
        m_sounds.play(is_awake ? "wakeup_sound" : "sleep_sound");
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
