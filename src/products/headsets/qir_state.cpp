#include "contracts/audio_parameters.h"
#include "contracts/ipc.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "products/base/led_outline.h"
#include "products/base/product_light.h"
#include "products/headsets/headset_state.h"
#include "products/headsets/qir_records.h"

#include <QFileInfo>

using namespace qir;
namespace text = headset_text;

namespace
{
QVector<int> effects_of(int type)
{
    using namespace page_effect;
    const QVector<int> own = {fully_lit, blinking, breathing, heartbeat, color_wave};
    return is_headset_on_cable(type) ? own : own + QVector<int>{orva};
}

// Each LED has a brightness of its own; the page has one for all.
class qir_leds final : public product_light
{
public:
    qir_leds(int type, qir_records &records, int leds)
        : product_light({.effects = effects_of(type), .has_intensity = true},
            leds_on(led_outline::headset, leds), {{&records.m_lights, mode.at, speed.at, brightness.at}})
        , m_type(type)
        , m_records(records)
        , m_leds(leds)
    {
    }

    light_setting get(int profile) const override
    {
        light_setting setting = product_light::get(profile);
        setting.effect = effect_of(m_records.m_lights.at(profile), m_type);
        for (int led = 0; led < m_leds; ++led) {
            const quint32 rgba =
                qFromBigEndian<quint32>(m_records.m_colors.at(profile).constData() + place_of(led));
            setting.colors[led + 1] = QColor::fromRgba(std::rotr(rgba, 8));
        }
        return setting;
    }

    void set(int profile, const light_setting &setting) override
    {
        product_light::set(profile, setting);
        constexpr int all = 2 * leds_in_group;
        m_records.m_lights[profile].replace(
            led_brightness.at, all, QByteArray(all, char(setting.brightness)));
        for (int led = 0; led < m_leds; ++led)
            qToBigEndian(std::rotl(setting.colors.value(led + 1).rgba(), 8),
                m_records.m_colors[profile].data() + place_of(led));
    }

private:
    static int place_of(int led) { return 4 * place_of_led(led); }

    const int m_type;
    qir_records &m_records;
    const int m_leds;
};

class qir_state final : public headset_state, private qir_records
{
public:
    explicit qir_state(int type)
        : headset_state(type)
    {
        add_fields(receiver_of(type), m_fields, *this);
        m_live_command = apply_at_once_command;
        m_has_audio_software = QFileInfo::exists(global_func_c::get_data_path() + audio_driver_file);
        add_ability<qir_leds>(type, static_cast<qir_records &>(*this), has_dock() ? 5 : 2);
        add_sound();
        add_microphone();
        add_settings();
    }

    bool is_away() const override { return !m_is_connected && !is_docked(); }

    void settle_profile(int profile) override
    {
        mend_lights(receiver_of(type()), m_lights);
        const QByteArray other = m_microphone.at((profile + 1) % profile_count);
        set_sidetone(sidetone_on.in(other), sidetone.whole_in(other));
    }

    void take_news(quint32 command, const QByteArray &data, product_state &known) override
    {
        auto &before = static_cast<qir_state &>(known);
        if (command == MSC_WIRELESS_STATUS)
            for (qir_state *state : {this, &before})
                read_all(data, state->m_battery, state->m_is_connected, state->m_is_charging);

        qint32 profile = 0;
        QByteArray game, ear, microphone;
        if (command != MSC_REFRESH_DATA_SETTINGS || !read_all(data, profile, game, ear, microphone)
            || profile < 0 || profile >= profile_count)
            return;
        take_over_changes(game, before.m_game[profile], m_game[profile]);
        take_over_changes(ear, before.m_keen_ear[profile], m_keen_ear[profile]);
        take_over_changes(microphone, before.m_microphone[profile], m_microphone[profile]);
        for (qir_state *state : {this, &before}) {
            const QByteArray told = state->m_microphone.at(profile);
            state->set_sidetone(sidetone_on.in(told), sidetone.whole_in(told));
        }
    }

private:
    bool is_docked() const { return has_dock() && m_is_charging; } // then the dock shines, and is set, alone
    bool is_out_of_reach() const { return is_docked() && !m_is_connected; } // it charges on its cable, too
    bool has_dock() const { return !is_on_cable() && is_dock(type()); }

    product_value in_all_profiles(record_number number)
    {
        return {value_of(m_microphone, number).get, [=, this](int, int value) {
                    for (QByteArray &record : m_microphone)
                        number.put(record, value);
                }};
    }

    QVector<plain_row> knob_rows(
        const QByteArray &name, int dial_target, int switch_text, int slider_text, const QString &unit = {})
    {
        const knob &one = *find_knob(dial_target);
        QVector<QByteArray> &records = this->*one.records;
        QVector rows{slider(name, value_of(records, one.value), slider_text, one.lowest, one.highest, unit)};
        if (one.on_at >= 0)
            rows.prepend(toggle(name + "_on", value_of(records, {one.on_at}), switch_text));
        return rows;
    }

    void add_sound()
    {
        constexpr int page = page_id::sound;
        add_sound_box(page, text::game_equalizer, bands("game_band_", m_audio, game_bands, highest_gain));
        add_sound_box(page, text::tone,
            knob_rows("bass", 1, text::bass, text::level) + knob_rows("treble", 2, text::treble, text::level)
                + knob_rows("dialog", 3, text::dialog, text::level)
                + QVector{toggle("widener_on", value_of(m_additional, widener_on), text::widener)});
        add_sound_box(page, text::mix, knob_rows("mix", 4, 0, text::balance));
        add_sound_box(page, text::keen_ear, knob_rows("keen_ear", 5, text::on, text::volume, "%"));
        const options modes = {{13, text::preset, " 1"}, {14, text::preset, " 2"}, {15, text::preset, " 3"},
            {16, text::preset, " 4"}, {0, text::own}};
        add_sound_box(page, text::chat_equalizer,
            QVector{choice("chat_mode", value_of(m_audio, chat_mode), text::mode, modes)}
                + bands("chat_band_", m_audio, chat_bands, highest_gain,
                    [this](int profile) { chat_mode.put(m_audio[profile], 0); }));
    }

    void add_microphone()
    {
        constexpr int page = page_id::microphone;
        add_sound_box(page, text::mic_equalizer, bands("mic_band_", m_audio, mic_bands, highest_gain));
        add_sound_box(page, text::gate, knob_rows("gate", 7, text::on, text::threshold, "dB"));
        if (!is_on_cable())
            add_box(page, text::sidetone,
                at_once({toggle("sidetone_on", in_all_profiles(sidetone_on)),
                    slider("sidetone", in_all_profiles(sidetone), text::volume, 0, 100, "%")}));
        add_recorder();
    }

    void add_settings()
    {
        if (!is_on_cable())
            add_receiver_settings();
        QVector signal_rows{slider("tone_volume", value_of(m_tones, tone_volume), text::volume, 0, 10)};
        if (has_dock())
            signal_rows += toggle(
                "voice_prompts", value_in(m_tones, {.at = voice_prompt.at, .mask = 1}), text::voice_prompts);
        add_box(page_id::settings, text::prompts, signal_rows);
        add_panels({component::device_reset_control});
    }

    void add_receiver_settings()
    {
        add_battery_box(*this,
            {.percent = [this] { return is_out_of_reach() ? only_charging : battery_percent(); },
                .is_charging = [this] { return m_is_charging; },
                .warning_on = value_of(m_wireless, popup_on),
                .icon_on = value_of(m_wireless, icon_on)});
        add_standby_box(*this, {.on = value_of(m_wireless, standby_on)});
        add_box(page_id::settings, text::dial,
            {toggle("dial_on", value_of(m_dial, dial_on)),
                choice("dial_target", value_of(m_dial, dial_target), text::dial_turns,
                    {{dial_sidetone, text::sidetone}, {1, text::bass}, {2, text::treble}, {3, text::dialog},
                        {4, text::mix}, {5, text::keen_ear}, {dial_microphone_volume, text::microphone},
                        {7, text::gate}})});
    }
};
} // namespace

std::unique_ptr<product_state> make_qir_state(int type)
{
    return is_like(type, {product::qir_max_air}) ? std::make_unique<qir_state>(type) : nullptr;
}
