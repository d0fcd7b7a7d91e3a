#include "devices/headsets/qir_sound.h"

using namespace qir;
constexpr auto number = audio_parameter::number;

void qir_sound::send(audio_parameter::kind_t kind, int id, double value, int delay, int endpoint) const
{
    if (driver)
        driver->set_parameter_delayed(target, {0, kind, quint32(id), qint16(endpoint), value}, delay);
}

void qir_sound::send_knob(const knob &knob, int delay) const
{
    const double held = knob.value.in((records.*knob.records).at(profile));
    const bool is_mix = knob.on_at < 0; // of two endpoints
    for (const int endpoint : is_mix ? QVector{2, 1} : QVector{0})
        send(number, int(knob.parameter), std::clamp<double>(held, knob.lowest, knob.highest) / knob.scale,
            delay, endpoint);
}

void qir_sound::send_bands(int first_id, record_number first, int endpoint) const
{
    for (int band = 0; band < band_count; ++band)
        send(number, first_id + 10 * band,
            std::clamp(first.band(band).whole_in(records.m_audio.at(profile)), -highest_gain, highest_gain),
            100, endpoint);
}

void qir_sound::send_all() const
{
    constexpr int slow = 1000;
    if (driver && !driver->is_connected())
        driver->start_driver_app();
    const QByteArray &more = records.m_additional.at(profile), &ear = records.m_keen_ear.at(profile),
                     &game = records.m_game.at(profile);
    const auto is_on = [](const QByteArray &record, int at) { return record.at(at) != 0; };
    const auto switch_on = [this](const QByteArray &record, int at) {
        send(audio_parameter::mode, record_number{at, int32}.whole_in(record), 1);
    };

    send(number, 13, is_on(more, widener_on.at));
    send(audio_parameter::mode, 8, is_on(more, 1));
    send(audio_parameter::mode, 0, is_on(more, 6));
    switch_on(more, 2);
    switch_on(more, 7);

    switch_on(ear, 9);
    send_knob(*find_knob(5), 100);
    send(audio_parameter::mode, 4, is_on(ear, keen_ear_on.at));

    send_knob(*find_knob(2), slow);
    send_knob(*find_knob(1), slow);
    send(number, 9, is_on(game, treble_on.at), slow);
    send(number, 6, is_on(game, bass_on.at), slow);
    send_knob(*find_knob(3), slow);
    send(number, 150, is_on(game, dialog_on.at), slow);
    send_knob(*find_knob(4), 100);

    send(number, 1116, is_on(records.m_microphone.at(profile), gate_on.at));
    send_knob(*find_knob(7), 100);

    send_bands(1167, mic_bands, 0);
    send_bands(47, game_bands, 1);
    if (const int preset = chat_mode.whole_in(records.m_audio.at(profile)); preset >= 13 && preset <= 16)
        send(audio_parameter::mode, preset, 1, 100, 2);
    else
        send_bands(47, chat_bands, 2);
}
