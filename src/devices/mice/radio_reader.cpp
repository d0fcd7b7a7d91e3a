#include "devices/mice/radio_reader.h"

#include "devices/mice/radio_macros.h"
#include "foundation/log.h"
#include "keys/key_functions.h"

#include <QtEndian>

using namespace radio_setting;

namespace
{
bool read_sensor(const radio_library &library, const radio_model &model, QByteArray &record, int profile)
{
    const dpi_layout &dpi = model.dpi;
    bool is_whole = true;
    int enabled = record[dpi.enabled_at] & 0xE0;
    for (int stage = 0; stage < dpi_stage_count; ++stage) {
        enabled |= bool(library.byte("GetDpiLevelEnable", profile, stage)) << stage;
        const quint16 value = quint16(library.call("GetXAxisDpiForLevel", profile, stage));
        is_whole &= value != 0;
        qToLittleEndian<quint16>(value / dpi.unit, record.data() + dpi.at + 2 * stage);
        if (model.is_kept_on_computer)
            write_log(QString("%1 read_device_info_read_date DPI X: %2").arg(model.log_name).arg(value));
    }
    record[dpi.enabled_at] = char(enabled);
    record[dpi.current_at] = library.byte("GetDpiLevel", profile);
    if (const int code = QVector{125, 250, 500, 1000}.indexOf(library.call("GetPollingRate", profile));
        code >= 0)
        record[polling_rate] = char(code);
    record[angle_snapping] = library.byte("GetAngleSnapping", profile);
    return is_whole;
}

void read_light(const radio_library &library, const radio_model &model, radio_records &records, int profile)
{
    QByteArray &record = records.m_settings[profile];
    record[effect] = records.m_sync_lighting[profile] ? records.m_sync_lighting_effect[profile]
                                                      : library.byte("GetLightEffect", profile);
    record[speed] = library.byte("GetLightSpeed", profile);
    record[brightness] = library.byte("GetLightBrightness", profile);

    QByteArray red(model.leds, 0), green = red, blue = red, alpha = red;
    library.call("GetLedData", profile, red.data(), green.data(), blue.data(), alpha.data());
    for (int led = 0; led < model.leds; ++led) {
        const char color[] = {alpha[led], red[led], green[led], blue[led]};
        record.replace(led_at(led) + 1, sizeof color, color, sizeof color);
    }
    record[sleep_effect] = library.byte("GetLedTimeoutEffect", profile);
    record[sleep_time] = library.byte("GetLedTimeout", profile);
}

// The Vask has two numbers for Flip-Shift, which means nothing in the layer that it opens.
quint32 with_one_flip_shift(quint32 word, int button)
{
    constexpr quint16 other_number = 0x0A01;
    const quint16 code = word >> 16;
    if (code != other_number && code != function_code::flip_shift)
        return word;
    return (word & 0xFFFF) | (button < 16 ? function_code::flip_shift << 16 : 0);
}

// That no button does anything is no answer.
bool read_buttons(const radio_library &library, const radio_model &model, radio_records &records, int profile)
{
    bool is_whole = true, does_anything = false;
    QByteArray &buttons = records.m_buttons[profile];
    for (int button = 0; button < model.button.count; ++button) {
        const auto told = library.ask<quint32>("GetKeyData", profile, button, 0);
        const quint32 word = told.value_or(0);
        is_whole &= told.has_value();
        does_anything |= word != 0;
        qToLittleEndian(model.is_kept_on_computer ? with_one_flip_shift(word, button) : word,
            buttons.data() + model.button.place_of(button));
        if (model.button.plays_macro(buttons, button))
            read_macro(library, model, records, profile, button);
    }
    buttons = with_mouse_buttons(model, buttons);
    return is_whole && does_anything;
}
} // namespace

bool read_radio_profile(
    const radio_library &library, const radio_model &model, radio_records &records, int profile)
{
    bool is_whole = read_sensor(library, model, records.m_settings[profile], profile);
    read_light(library, model, records, profile);
    is_whole &= read_buttons(library, model, records, profile);
    char *color = records.m_settings[profile].data() + model.profile_color_at();
    library.call("GetProfileColor", profile, color, color + 1, color + 2, color + 3, color + 4);
    color[1] = char(255);
    return is_whole;
}

void read_radio_common(const radio_library &library, radio_records &records)
{
    records.m_lift_off[radio_lift_off_at] = library.byte("GetHRX");
    if (const int level = library.byte("GetBattery"); level <= 100) // otherwise it has no reading
        records.m_battery_level = qint8(level);
    records.m_debounce[radio_debounce_at] = library.byte("GetZeroDebounce");
    records.m_wireless[radio_wireless::power_saving] = library.byte("GetPowerSaving");
}
