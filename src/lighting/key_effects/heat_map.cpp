#include "lighting/key_effects/heat_map.h"

#include "platform/clock.h"

namespace
{
constexpr QColor scale[] = {{0, 75, 131}, {2, 88, 123}, {2, 125, 107}, {6, 157, 86}, {29, 163, 74},
    {94, 164, 59}, {226, 156, 35}, {240, 148, 31}, {249, 114, 33}, {249, 79, 28}, {255, 0, 0}};
constexpr int heats = std::size(scale);
} // namespace

heat_map::heat_map(key_field &field, const key_effect_settings &settings)
    : m_field(field)
    , m_is_preview(settings.plays_by_itself)
    , m_heats_all_keys(settings.heats_all_keys)
    , m_preview_key(settings.preview_key)
    , m_rate(qBound(1, settings.heat_rate, 60000))
    , m_slowest_pace(60000 / m_rate)
{
}

bool heat_map::has_work() const
{
    return m_is_preview
        || std::ranges::any_of(m_keys, [](const auto &key) { return key.second.presses > 0; });
}

void heat_map::on_press(int key, int)
{
    const qint64 now = now_ms();
    const auto [entry, is_first] =
        m_keys.try_emplace(key, typing{1, m_slowest_pace, now, now + m_slowest_pace});
    if (is_first)
        return;
    typing &typed = entry->second;
    const int presses = typed.presses + 1;
    const bool is_too_hot = presses > m_rate + 2;
    const qint64 pace = presses == 1
        ? 0
        : std::min((now - typed.last_press + typed.pace * (presses - 1)) / presses, m_slowest_pace);
    const bool waits_longest = presses == 1 || (is_too_hot && m_rate == 1);
    typed = {is_too_hot ? m_rate : presses, pace, now, now + (waits_longest ? m_slowest_pace : pace)};
}

QVector<int> heat_map::tick()
{
    m_is_preview ? show_preview() : show_typing();
    return {};
}

void heat_map::show_typing()
{
    const qint64 now = now_ms();
    int most = 0;
    for (auto &[key, typed] : m_keys) {
        if (typed.presses > 0 && now - typed.cooled_until > typed.pace) {
            typed.cooled_until += typed.pace;
            --typed.presses;
        }
        most = std::max(most, typed.presses);
    }
    for (int key = 0; key < int(m_field.keys.size()); ++key) {
        const int own = m_keys.contains(key) ? m_keys[key].presses : 0;
        paint(key, (m_heats_all_keys ? most : own) * heats / m_rate);
    }
}

// The hottest colour stays for a while.
void heat_map::show_preview()
{
    for (int key = 0; key < int(m_field.keys.size()); ++key)
        paint(key, m_heats_all_keys || key == m_preview_key ? m_preview_step : 0);
    m_preview_step = (m_preview_step + 1) % (heats + 6);
}

void heat_map::paint(int key, int heat)
{
    heat = std::min(heat, heats - 1);
    QColor color = scale[heat];
    color.setAlpha(m_is_preview ? 150 : 255);
    m_field.paint(key, color, heat);
}
