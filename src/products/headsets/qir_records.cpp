#include "products/headsets/qir_records.h"

#include "contracts/effect_setting.h"
#include "foundation/siblings.h"
#include "products/headsets/headset_on_cable.h"

using namespace qir;

const std::vector<knob> &qir::knobs()
{
    static const std::vector<knob> all = {
        {1, 4, &qir_records::m_game, bass, bass_on.at, 0, 40},
        {2, 7, &qir_records::m_game, treble, treble_on.at, 0, 40},
        {3, 151, &qir_records::m_game, dialog, dialog_on.at, 10, 90},
        {4, 2772, &qir_records::m_game, mix, -1, -100, 100, 100},
        {5, 2785, &qir_records::m_keen_ear, keen_ear, keen_ear_on.at, 0, 100, 100},
        {7, 1122, &qir_records::m_microphone, gate, gate_on.at, -140, -30},
    };
    return all;
}

const knob *qir::find_knob(int dial_target)
{
    const auto found = std::ranges::find(knobs(), dial_target, &knob::dial_target);
    return found == knobs().end() ? nullptr : &*found;
}

int qir::receiver_of(int type)
{
    return is_headset_on_cable(type) ? get_partner(type) : type;
}

bool qir::is_dock(int receiver)
{
    return !is_like(receiver, {product::qir_pro_air_dongle});
}

int qir::effect_of(const QByteArray &light, int type)
{
    const int effect = mode.whole_in(light);
    return effect == page_effect::orva && is_headset_on_cable(type) ? int(page_effect::fully_lit) : effect;
}

void qir_records::set_sidetone(bool is_on, int percent)
{
    for (QByteArray &record : m_microphone) {
        sidetone_on.put(record, is_on);
        sidetone.put(record, std::clamp(percent, 0, 100));
    }
}

void qir_records::set_factory_settings()
{
    const auto colors = [](const char *headset, const char *dock) {
        return QByteArray::fromHex(headset).leftJustified(40, 0)
            + QByteArray::fromHex(dock).leftJustified(40, 0);
    };
    m_colors = {colors("d00157ff c50bdcff", "c50bdcff f17fffff d00157ff")};
    for (const QByteArray color : {"00ff00ff", "0000ffff", "c8ff00ff", "0000ffff"})
        m_colors += colors(color.repeated(2), color.repeated(3));
    for (const char each : {'\x15', '\xFF', '\xFF', '\xFF', '\xFF'})
        m_lights +=
            (QByteArray::fromHex("00fe01 000000 0a 06 02 03 ff") + QByteArray(20, each)).leftJustified(65, 0);

    m_game = five_of(make_record(35, {{treble, 20}, {bass, 20}, {dialog, 50}}));
    m_additional = five_of(make_record(11, {{{2, int32}, 9}, {{7, int32}, 1}}));
    m_keen_ear = five_of(make_record(13, {{keen_ear, 25}, {{9, int32}, 5}}));
    m_microphone = five_of(make_record(19, {{sidetone_on, 1}, {sidetone, usual_sidetone}, {gate, -140}}));
    m_dial = five_of(make_record(10, {{{0}, 1}, {dial_on, 1}}));
    QByteArray audio = make_record(348, {{{72, int32}, 10}, {chat_mode, 13}});
    for (int band = 0; const int gain : {0, 2, 1, 0, -1, -1, -1, -1, 0, 1})
        game_bands.band(band++).put(audio, gain);
    m_audio = five_of(audio);
}

// The record goes to the device as it stands, so no file may turn it into another command.
bool qir_records::mend_lights(int receiver, QVector<QByteArray> &lights)
{
    for (QByteArray &light : lights) {
        light.replace(0, 3, QByteArray::fromHex("00fe01"));
        headset_leds.put(light, 2);
        dock_leds.put(light, qir::is_dock(receiver) ? 3 : 0);
    }
    return true;
}

void qir_records::add_fields(int receiver, field_list &fields, common_device_state &common)
{
    set_factory_settings();
    mend_lights(receiver, m_lights);

    using enum profile_field;
    add_profile_fields(fields, common, {choice, desktop, names, programs, pictures});
    fields.add(m_lights, {.key = "LightSettings", .part = "light"}, std::bind_front(mend_lights, receiver));
    fields.add(m_colors, {.key = "LedSettings", .part = "led_colors"});
    fields.add(m_wireless, {.key = "WirelessSetting"});
    fields.add(m_tones, {.key = "ToneSettings"});
    fields.add(m_game, {.key = "GameAudioSettings", .part = "game_audio"});
    fields.add(m_additional, {.key = "AddtionalSettings", .part = "additional"});
    fields.add(m_keen_ear, {.key = "KeenEarSettings", .part = "keen_ear"});
    fields.add(m_microphone, {.key = "MicSettings", .part = "microphone"});
    fields.add(m_dial, {.key = "WheelSettings", .part = "wheel"});
    fields.add(m_audio, {.key = "AudioSettings", .part = "audio"});
    fields.add(m_is_connected, {.comes_back = false});
    fields.add(m_is_charging, {.comes_back = false});
    fields.add(m_battery, {.comes_back = false});
}
