#include "devices/mice/radio_writer.h"

#include "contracts/effect_setting.h"
#include "devices/mice/radio_macros.h"
#include "foundation/log.h"

#include <QtEndian>

using namespace radio_setting;

radio_writer::radio_writer(const radio_library &library, const radio_model &model)
    : m_library(library)
    , m_model(model)
    , m_held(model)
{
}

void radio_writer::assume(const radio_records &records, const profile_setting_t &profiles)
{
    m_held = records;
    m_profiles = profiles;
}

void radio_writer::forget()
{
    m_profiles.count = 0;
}

void radio_writer::follow_stage(int profile, int stage)
{
    m_held.m_settings[profile][m_model.dpi.current_at] = char(stage);
}

void radio_writer::apply_mouse_data(device_link &device, const radio_records &wanted, int profiles)
{
    forget();
    for (int profile = 0; profile < profiles && !device.is_leaving(); ++profile) {
        for (int button = 0; button < m_model.button.count; ++button)
            if (m_model.button.plays_macro(wanted.m_buttons[profile], button))
                write_macro(device, m_library, m_model, wanted, profile, button);
            else
                write_button(wanted, profile, button);
        write_settings(wanted, profile, true);
    }
    m_library.call("SetZeroDebounce", quint8(wanted.m_debounce[radio_debounce_at]));
    m_library.call("SetPowerSaving", bool(wanted.m_wireless[radio_wireless::power_saving]));
}

bool radio_writer::write_changes(
    device_link &device, const radio_records &wanted, const profile_setting_t &profiles)
{
    batch(false);
    bool is_whole = write_profile_choice(profiles);
    write_changed_macros(device, wanted, profiles.count);
    is_whole &= succeeded(write_changed_buttons(wanted, profiles.count), "buttons");
    apply_main_settings(wanted, profiles.count);
    apply_wireless_settings(wanted);
    is_whole &= write_debounce(wanted);
    if (const char lift_off = wanted.m_lift_off[radio_lift_off_at];
        m_model.is_told_lift_off && lift_off != radio_lift_off_calibrated)
        m_library.call("SetHRX", quint8(lift_off));
    assume(wanted, profiles);
    return is_whole;
}

bool radio_writer::succeeded(int result, const char *what) const
{
    if (!quint8(result))
        write_log(QString("%1 write %2 failed.").arg(m_model.log_name, what));
    return quint8(result);
}

bool radio_writer::write_profile_choice(const profile_setting_t &wanted)
{
    bool is_whole = true;
    if (wanted.count != m_profiles.count)
        is_whole &= succeeded(m_library.call("SetProfileCount", wanted.count), "profile count");
    if (!m_profiles.count || wanted.current != m_profiles.current)
        is_whole &= succeeded(m_library.call("SetCurrentProfile", wanted.current), "current profile");
    return is_whole;
}

// --- buttons ---

bool radio_writer::is_button_held(const radio_records &wanted, int profile, int button) const
{
    const int at = m_model.button.place_of(button);
    return profile < m_profiles.count
        && wanted.m_buttons[profile].mid(at, 4) == m_held.m_buttons[profile].mid(at, 4);
}

bool radio_writer::write_button(const radio_records &wanted, int profile, int button)
{
    const char *word = wanted.m_buttons[profile].constData() + m_model.button.place_of(button);
    return m_library.byte("SetKeyData", profile, button, qFromLittleEndian<qint32>(word), 0);
}

// Only the macro makes its button play it, so it is also written when the button has done something else.
void radio_writer::write_changed_macros(device_link &device, const radio_records &wanted, int profiles)
{
    const auto is_held = [&, &held = std::as_const(m_held)](int profile, int button) {
        return is_button_held(wanted, profile, button)
            && !memcmp(
                &wanted.m_macros[profile][button], &held.m_macros[profile][button], sizeof(macro_data_t));
    };
    batch(false);
    for (int profile = 0; profile < profiles; ++profile)
        for (int button = 0; button < m_model.button.count && !device.is_leaving(); ++button)
            if (m_model.button.plays_macro(wanted.m_buttons[profile], button) && !is_held(profile, button))
                write_macro(device, m_library, m_model, wanted, profile, button);
}

// The result of SetKeyData may mean nothing, so in doubt the mouse is asked.
bool radio_writer::has_taken(const QVector<int> &buttons, const QByteArray &wanted, int profile) const
{
    QByteArray held = wanted;
    for (const int button : buttons)
        qToLittleEndian<qint32>(
            m_library.call("GetKeyData", profile, button, 0), held.data() + m_model.button.place_of(button));
    return with_mouse_buttons(m_model, held) == with_mouse_buttons(m_model, wanted);
}

bool radio_writer::write_changed_buttons(const radio_records &wanted, int profiles)
{
    bool is_whole = true;
    batch(true);
    for (int profile = 0; profile < profiles; ++profile) {
        QVector<int> written;
        bool is_confirmed = true;
        for (int button = 0; button < m_model.button.count; ++button)
            if (!m_model.button.plays_macro(wanted.m_buttons[profile], button)
                && !is_button_held(wanted, profile, button)) {
                is_confirmed &= write_button(wanted, profile, button);
                written.append(button);
            }
        if (written.isEmpty())
            continue;
        batch(false);
        is_confirmed &= write_button(wanted, profile, 0);
        is_whole &= is_confirmed || has_taken(written, wanted.m_buttons[profile], profile);
        batch(true);
    }
    batch(false);
    return is_whole;
}

// --- settings ---

void radio_writer::apply_main_settings(const radio_records &wanted, int profiles)
{
    batch(true);
    for (int profile = 0; profile < profiles; ++profile) {
        if (!write_settings(wanted, profile, false))
            continue;
        batch(false);
        m_library.call("SetDpiLevel", profile, quint8(wanted.m_settings[profile][m_model.dpi.current_at]));
        batch(true);
    }
    batch(false);
}

bool radio_writer::write_settings(const radio_records &wanted, int profile, bool is_first_time)
{
    const QByteArray &now = wanted.m_settings[profile], &held = m_held.m_settings.at(profile);
    const bool is_known = profile < m_profiles.count;
    bool has_written = false;
    const auto byte = [&now](int at) { return quint8(now[at]); };
    const auto is_new = [&](int at, int size = 1) {
        return !is_known || now.mid(at, size) != held.mid(at, size);
    };
    const auto write_if = [&](bool is_needed, radio_function name, auto... values) {
        if (is_needed)
            m_library.call(name, profile, values...);
        has_written |= is_needed;
    };

    const dpi_layout &dpi = m_model.dpi;
    const int switched = is_known ? byte(dpi.enabled_at) ^ held[dpi.enabled_at] : 0xFF;
    for (int stage = 0; stage < dpi_stage_count; ++stage) {
        write_if(switched >> stage & 1, "SetDpiLevelEnable", stage, byte(dpi.enabled_at) >> stage & 1);
        write_if(is_new(dpi.at + 2 * stage, 2), "SetXAxisDpiForLevel", stage, dpi.get(now, stage));
    }
    write_if(is_new(dpi.current_at), "SetDpiLevel", byte(dpi.current_at));
    write_if(is_new(polling_rate), "SetPollingRate", 125 << std::min<int>(byte(polling_rate), 3));
    write_if(is_new(angle_snapping), "SetAngleSnapping", bool(byte(angle_snapping)));

    const bool is_synced = wanted.m_sync_lighting[profile];
    const bool has_switched = !is_known || is_synced != m_held.m_sync_lighting.at(profile);
    write_if(has_switched || is_new(effect), "SetLightEffect",
        has_switched && is_synced ? int(page_effect::orva) : byte(effect));
    write_if(is_new(speed), "SetLightSpeed", byte(speed));
    write_if(is_new(brightness), "SetLightBrightness", byte(brightness));
    if (is_new(leds, m_model.leds * led_size)) {
        for (int count = is_first_time ? 1 : m_model.leds; count <= m_model.leds; ++count)
            write_colors(now, profile, count);
        has_written = true;
    }
    write_if(is_new(sleep_time, 2), "SetLedTimeout", byte(sleep_effect), byte(sleep_time));
    const int color = m_model.profile_color_at();
    write_if(is_new(color, led_size), "SetProfileColor", byte(color), 100, byte(color + 2), byte(color + 3),
        byte(color + 4));
    return has_written;
}

// Writes the colours of `count` LEDs; the others are dark.
void radio_writer::write_colors(const QByteArray &record, int profile, int count)
{
    const auto part = [&](int at) {
        QByteArray values(m_model.leds, 0);
        for (int led = 0; led < count; ++led)
            values[led] = record[led_at(led) + at];
        return values;
    };
    m_library.call("SetLedData", profile, part(2).constData(), part(3).constData(), part(4).constData(),
        part(1).constData());
}

void radio_writer::apply_wireless_settings(const radio_records &wanted)
{
    const char saves_power = wanted.m_wireless[radio_wireless::power_saving];
    batch(true);
    if (!m_profiles.count || saves_power != m_held.m_wireless.at(radio_wireless::power_saving))
        m_library.call("SetPowerSaving", bool(saves_power));
    batch(false);
}

bool radio_writer::write_debounce(const radio_records &wanted)
{
    const char time = wanted.m_debounce[radio_debounce_at];
    if (m_profiles.count && time == m_held.m_debounce.at(radio_debounce_at))
        return true;
    return succeeded(m_library.call("SetZeroDebounce", quint8(time)), "debounce time");
}
