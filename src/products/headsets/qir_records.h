#pragma once

#include "products/base/computer_profiles.h"
#include "products/headsets/record_number.h"

struct qir_records;

// Where the settings of a Qir, a wireless headset, stand in its records.
namespace qir
{
using enum record_number::kind_t;
// light
constexpr record_number mode{6}, speed{7}, headset_leds{8}, dock_leds{9}, brightness{10}, led_brightness{11};
constexpr record_number popup_on{0}, icon_on{1}, standby_on{2}; // wireless
constexpr record_number voice_prompt{0}, tone_volume{1}; // tones
constexpr record_number treble_on{0}, treble{1, float64}, bass_on{9}, bass{10, float64}, dialog_on{18},
    dialog{19, float64}, mix{27, float64}; // game
constexpr record_number widener_on{0}; // additional
constexpr record_number keen_ear_on{0}, keen_ear{1, float64};
constexpr record_number sidetone_on{0}, sidetone{1}, gate_on{10}, gate{11, float64}; // microphone
constexpr record_number dial_on{5}, dial_target{6, int32};
constexpr record_number game_bands{76, int32}, chat_mode{188, int32}, chat_bands{192, int32},
    mic_bands{308, int32}; // audio
constexpr int leds_in_group = 10;
constexpr int place_of_led(int led) // the first two are the headset's
{
    return led < 2 ? led : leds_in_group + led - 2;
}

constexpr quint32 apply_at_once_command = 30; // like an apply, but without an answer
int receiver_of(int type); // of a headset on its cable, or of a receiver
bool is_dock(int receiver); // the Pro Air's is none, and has no lights
int effect_of(const QByteArray &light, int type); // ORVA needs the receiver: on the cable it is steady

// A number of the audio driver that the dial can turn, as its record holds it.
struct knob {
    int dial_target;
    quint32 parameter;
    QVector<QByteArray> qir_records::*records;
    record_number value;
    int on_at; // -1: always on
    int lowest, highest;
    int scale = 1; // the driver gets the value divided by this
};
const std::vector<knob> &knobs();
const knob *find_knob(int dial_target);
constexpr int dial_sidetone = 0, dial_microphone_volume = 6, highest_gain = 18, usual_sidetone = 90;
} // namespace qir

struct qir_records {
    static bool mend_lights(int receiver, QVector<QByteArray> &lights); // always true
    void add_fields(int receiver, field_list &fields, common_device_state &common);
    void set_sidetone(bool is_on, int percent); // there is one for all profiles, which travels in each
    int battery_percent() const { return QVector{0, 10, 25, 50, 75, 100}.value(m_battery); }

    QVector<QByteArray> m_lights, m_colors, m_game, m_additional, m_keen_ear, m_microphone, m_dial, m_audio;
    QByteArray m_wireless = QByteArray::fromHex("0101010807");
    QByteArray m_tones = QByteArray::fromHex("2105");
    quint8 m_is_connected = false;
    quint8 m_is_charging = false;
    qint8 m_battery = 0; // 0 to 5

private:
    void set_factory_settings();
};
