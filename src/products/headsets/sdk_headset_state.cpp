#include "contracts/audio_sdk.h"
#include "contracts/ipc.h"
#include "contracts/product_kernel.h"
#include "foundation/chip_headsets.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "products/base/led_outline.h"
#include "products/base/product_light.h"
#include "products/headsets/headset_state.h"
#include "products/headsets/sdk_headset_records.h"

#include <QFileInfo>

using namespace main_setting;
namespace text = headset_text;

namespace
{
// By their numbers in the record; the next one stands for the user's own curve.
constexpr int presets[][band_count] = {
    {}, // balanced
    {0, 0, 10, 5}, // shooter
    {3, 3, 1, 0, 1, 2, 3, 2, 1, 1}, // online role-playing
    {-1, 0, 0, 1, 2, 3, 4, 3, 1, 0}, // arena
    {6, 6, 4, 2, 0, 0, 1, 2, 2, 1}, // racing
    {5, 5, 3, 0, -1, 0, 2, 4, 4, 3}, // action
    {3, 2, 1, 1, 2, 3, 2, 1, 2, 3}, // role-playing
    {5, 4, 2, -1, -2, -1, 2, 3, 4, 4}, // rock
    {3, 2, 1, 0, 0, 0, 0, 1, 2, 3}, // classical
    {1, 1, 0, 0, 1, 2, 2, 2, 1, 0}, // strategy
    {0, 2, 1, 0, -1, -1, -1, -1}, // standard
};
constexpr int own_curve = std::size(presets);
constexpr int highest_gain = 12; // dB

// While a preset is chosen, the user's own curve waits in the same record, a byte for each band. Zeros say
// that there is none.
constexpr int flat = highest_gain + 1; // in such a byte

void put_own_curve_aside(QByteArray &record)
{
    for (int band = 0; band < band_count; ++band)
        record[curve_aside + band] = char(eq_bands.band(band).whole_in(record) + flat);
}

void bring_back_own_curve(QByteArray &record)
{
    const QByteArray curve = record.mid(curve_aside, band_count);
    record.replace(curve_aside, band_count, QByteArray(band_count, 0));
    for (int band = 0; band < band_count && !curve.contains('\0'); ++band)
        eq_bands.band(band).put(record, curve[band] - flat);
}

plain_row command_button(const char *name, int caption, int command)
{
    return {.kind = plain_row::button,
        .name = name,
        .text = caption,
        .act = [command](product_kernel_i &product) { product.send_command(command, {}); }};
}

// The four colours of the colour cycle are shown as the gradient of a group.
class sdk_headset_light final : public product_light
{
public:
    sdk_headset_light(const light_traits &traits, QVector<QByteArray> &records)
        : product_light(traits, leds_on(led_outline::headset, 1),
            {{&records, effect.at, speed.at, brightness.at, 0, {{1, {red.at, 1, alpha.at}}}}})
        , m_records(records)
    {
    }

    light_setting get(int profile) const override
    {
        light_setting setting = product_light::get(profile);
        QVector<QColor> colors;
        for (int stop = 0; stop < stop_count; ++stop)
            colors += QColor::fromRgba(
                std::rotr(qFromBigEndian<quint32>(m_records.at(profile).constData() + place_of(stop)), 8));
        set_stops(setting.make_group({1}).gradient, spread_evenly(colors));
        return setting;
    }

    void set(int profile, const light_setting &setting) override
    {
        product_light::set(profile, setting);
        if (setting.effect != page_effect::color_cycle || setting.groups.isEmpty())
            return;
        const QGradientStops stops = get_stops(setting.groups.first().gradient);
        for (int stop = 0; stop < stop_count; ++stop) {
            const QColor color =
                stops.size() == stop_count ? stops[stop].second : color_at(stops, stop / (stop_count - 1.0));
            qToBigEndian(std::rotl(color.rgba(), 8), m_records[profile].data() + place_of(stop));
        }
    }

private:
    static constexpr int stop_count = 4;
    static int place_of(int stop) { return cycle_colors.at + 4 * stop; }

    QVector<QByteArray> &m_records;
};

class sdk_headset_state final : public headset_state, private sdk_headset_records
{
public:
    explicit sdk_headset_state(int type)
        : headset_state(type)
    {
        add_fields(type, m_fields, *this);
        m_has_audio_software = QFileInfo::exists(global_func_c::get_product_data_path(type) + audio_sdk_file);
        if (!is_on_cable()) {
            add_light();
            add_sound();
            add_voice();
        }
        add_tests();
        if (is_wireless(type))
            add_wireless();
        else
            add_format();
        add_panels({component::device_reset_control});
    }

    bool is_away() const override { return is_like(type(), {product::ixu_air_dongle}) && !m_is_connected; }

    void take_news(quint32 command, const QByteArray &data, product_state &known) override
    {
        const int profile = known.profile();
        for (sdk_headset_state *state : {this, &static_cast<sdk_headset_state &>(known)})
            if (command == MSC_WIRELESS_STATUS)
                read_all(data, state->m_battery, state->m_is_connected);
            else if (command == headset_command::surround_changed && !data.isEmpty())
                surround_on.put(state->m_settings[profile], data[0]);
            else if (command == headset_command::sidetone_changed && !data.isEmpty())
                wireless_setting::sidetone.put(state->m_wireless, quint8(data[0]));
    }

private:
    product_value of(record_number number) { return value_of(m_settings, number); }

    void add_light()
    {
        if (!m_has_audio_software && !is_wireless(type())) // only the SDK reaches the light of these
            return add_sound_box(page_id::settings, text::lighting, {});
        using namespace page_effect;
        light_traits traits{.effects = {orva, fully_lit, breathing, heartbeat, color_cycle}};
        if (is_wireless(type()))
            traits.effects += blinking;
        add_ability<sdk_headset_light>(traits, m_settings);
    }

    plain_row preset_choice()
    {
        options names;
        for (int preset = 0; preset <= own_curve; ++preset)
            names.append({preset, text::balanced + preset});
        product_value chosen = of(eq_preset);
        chosen.set = [this](int profile, int preset) { choose_preset(profile, preset); };
        return choice("eq_preset", chosen, text::preset, names);
    }

    // A look at a preset must not cost the user his own curve.
    void choose_preset(int profile, int preset)
    {
        QByteArray &record = m_settings[profile];
        if (eq_preset.whole_in(record) == own_curve)
            put_own_curve_aside(record);
        eq_preset.put(record, preset);
        if (preset == own_curve)
            bring_back_own_curve(record);
        for (int band = 0; preset >= 0 && preset < own_curve && band < band_count; ++band)
            eq_bands.band(band).put(record, presets[preset][band]);
    }

    void add_sound()
    {
        constexpr int page = page_id::sound;
        add_sound_box(page, text::equalizer,
            QVector{toggle("eq_on", of(eq_on)), preset_choice()}
                + bands("band_", m_settings, eq_bands, highest_gain,
                    [this](int profile) { eq_preset.put(m_settings[profile], own_curve); }));
        add_sound_box(page, text::surround,
            {toggle("surround_on", of(surround_on)),
                choice(
                    "surround_mode", of(surround_mode), text::mode, {{0, text::movies}, {1, text::music}})});
        add_sound_box(page, text::brilliance,
            {toggle("brilliance_on", of(brilliance_on)),
                slider("brilliance", of(brilliance), text::level, 0, 10)});
        add_sound_box(page, text::clarity,
            {toggle("clarity_on", of(clarity_on)), slider("clarity", of(clarity), text::level, 0, 10),
                slider("noise_suppression", of(noise_suppression), text::noise_suppression, 0, 10)});
    }

    void add_voice()
    {
        constexpr int page = page_id::microphone;
        add_box(page, text::microphone, {slider("mic_volume", of(mic_volume), text::volume, 0, 100, "%")});
        add_sound_box(page, text::noise_cancelling, {toggle("noise_cancelling_on", of(noise_cancelling_on))});
        add_sound_box(page, text::magic_voice,
            {toggle("voice_on", of(voice_on)),
                choice("voice", of(voice), text::mode,
                    {{0, text::monster}, {1, text::cartoon}, {2, text::male}, {3, text::female}})});
    }

    void add_tests()
    {
        add_box(page_id::sound, text::speaker_test,
            {command_button("bt_speaker_test", text::start, headset_command::start_speaker_test),
                command_button("bt_speaker_stop", text::stop, headset_command::stop_speaker_test)});
        add_recorder();
    }

    void add_format()
    {
        const options rates = {{44100, 0, "44.1 kHz"}, {48000, 0, "48 kHz"}, {96000, 0, "96 kHz"}};
        add_sound_box(page_id::settings, text::format,
            {choice("sample_rate", of(sample_rate), text::sample_rate, rates),
                choice("bit_depth", of(bit_depth), text::bit_depth, {{16, 0, "16 bit"}, {24, 0, "24 bit"}}),
                choice("mic_sample_rate", of(mic_sample_rate), text::microphone, rates.mid(0, 2))});
    }

    void add_wireless()
    {
        using namespace wireless_setting;
        const auto shared = [this](record_number number) { return value_of(m_wireless, number); };
        add_battery_box(*this,
            {.percent = [this] { return battery_percent(); },
                .warning_on = is_on_cable() ? product_value() : shared(popup_on),
                .icon_on = shared(icon_on)});
        add_panel({.box = {text::shutdown, 0, "Standby_Icon.png",
                       {toggle("shutdown_on", shared(shutdown_on)),
                           choice("shutdown_time", shared(shutdown_time), text::after,
                               minute_options({5, 10, 20, 30, 60}, 60))}}});
        add_box(page_id::sound, text::keen_ear,
            {toggle("keen_ear",
                {[this](int profile) { return m_keen_ear.at(profile); },
                    [this](int profile, int on) { m_keen_ear[profile] = qint8(on); }})});
        if (!is_on_cable())
            add_box(page_id::microphone, text::sidetone,
                {toggle("sidetone_on", shared(sidetone_on)),
                    slider("sidetone", shared(sidetone), text::volume, 0, 100, "%")});
    }
};
} // namespace

std::unique_ptr<product_state> make_sdk_headset_state(int type)
{
    const bool is_one = is_chip_headset(type) || sdk_headset_records::is_wireless(type);
    return is_one ? std::make_unique<sdk_headset_state>(type) : nullptr;
}
