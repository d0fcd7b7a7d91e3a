#include "lighting/key_effects/equalizer.h"

#include "foundation/log.h"
#include "lighting/sound/color_ranges.h"
#include "lighting/sound/spectrum.h"

namespace
{
constexpr int least_level = 500; // below it the last bands sink away
constexpr int translucent = 150;

const QVector<int> idle_patterns[] = {
    {74, 85, 92, 98, 103, 104, 109, 112, 115},
    {62, 72, 75, 85, 86, 88, 89, 96, 97, 99, 103, 104, 108, 109, 110, 112, 114, 115},
    {62, 72, 85, 86, 96, 97, 103, 104, 108, 109, 110, 112, 114, 115},
    {27, 38, 48, 50, 53, 62, 63, 72, 73, 74, 77, 85, 86, 87, 92, 96, 97, 98, 99, 103, 104, 108, 109, 110, 112,
        114, 115, 118},
    {48, 66, 72, 74, 79, 85, 86, 89, 92, 96, 97, 98, 103, 104, 108, 109, 110, 112, 114, 115},
    {24, 37, 38, 48, 49, 60, 61, 62, 72, 73, 74, 75, 77, 84, 85, 86, 87, 88, 92, 96, 97, 98, 99, 103, 104,
        108, 109, 110, 112, 114, 115, 116, 118},
};
} // namespace

equalizer::equalizer(key_field &field, const key_effect_settings &settings)
    : m_field(field)
    , m_settings(settings)
    , m_range(color_ranges().read(
          settings.sound.range_name.isEmpty() ? color_ranges::default_name : settings.sound.range_name))
{
    if (!is_spectrum_size(settings.sound.spectrum_bins)) {
        write_log("ERROR: Wrong size");
        return;
    }
    // Also for a microphone: PulseAudio moves the recording to the first one that is plugged in.
    QObject::connect(&m_speakers, &audio_control::default_changed,
        [this] { m_tap.emplace(2 * m_settings.sound.spectrum_bins, m_settings.sound.speaker); });
}

int equalizer::period() const
{
    return m_settings.speed == 3 ? 47 : m_settings.speed == 2 ? 97 : 148;
}

QVector<int> equalizer::tick()
{
    show(m_tap ? m_tap->latest() : QVector<sound_tap::sample>());
    return {};
}

void equalizer::show(const QVector<sound_tap::sample> &moment)
{
    const int level = level_of(moment);
    if (level >= least_level)
        m_bands = bands_of(moment, band_count);
    level ? show_bands(level) : show_silence();
}

void equalizer::show_silence()
{
    const bool has_patterns = m_settings.plays_by_itself;
    for (int key = 0; key < int(m_field.keys.size()); ++key)
        paint(
            key, has_patterns && idle_patterns[m_pattern].contains(key), qRgb(has_patterns ? 255 : 0, 0, 0));
    m_pattern = (m_pattern + 1) % int(std::size(idle_patterns));
}

void equalizer::show_bands(int level)
{
    const sound_options &options = m_settings.sound;
    const bool is_by_level = m_settings.sound_colors == key_effect_settings::by_level;
    m_color = (is_by_level ? color_for_level(m_range, level, options.level_step)
                           : color_for_loudest_band(m_range, m_bands))
                  .value_or(m_color);

    if (!m_smoother.take(m_bands))
        return;
    divide_levels(m_bands);
    const key_flags reached = keys_under(m_bands, options.sensitivity);
    for (int place = 0; const int key : m_field.matrix.reading_order())
        paint(key, reached[place++] != options.is_inverted, pure_color(m_color, options.brightness));
}

void equalizer::paint(int key, bool is_lit, QRgb color)
{
    key_button *button = m_field.find(key);
    if (!button)
        return;
    button->is_lit = is_lit;
    button->alpha = m_settings.plays_by_itself ? translucent : 255;
    button->show(
        m_settings.sound_colors == key_effect_settings::own_colors ? button->base_color : QColor(color));
}
