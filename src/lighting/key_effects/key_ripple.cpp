#include "lighting/key_effects/key_ripple.h"

#include <QRandomGenerator>

#include <cmath>

namespace
{
// From the outer edge of a ring inwards.
constexpr QColor ring_colors[] = {{255, 0, 0, 150}, {100, 100, 255, 150}, {255, 255, 0, 150},
    {0, 0, 255, 150}, {0, 255, 0, 150}, {255, 0, 100, 150}};
} // namespace

key_ripple::key_ripple(key_field &field, const key_effect_settings &settings)
    : cyclic_effect(field, settings, 60)
    , m_rows(field.own_rows.isEmpty() ? field.matrix.leds() : field.own_rows)
    , m_width(qBound(1, settings.ring_width, int(std::size(ring_colors))))
{
    for (const QVector<int> &row : m_rows)
        m_last_radius = std::max(m_last_radius, row.size() + m_width + !field.own_rows.isEmpty());
}

bool key_ripple::has_work() const
{
    return !m_rings.empty() || has_moving_colors()
        || std::ranges::any_of(m_field.keys, [this](const key_button &key) {
               return (m_settings.plays_by_itself || key.reaction)
                   && key.shown_part().effect == key_effect_id::ripple;
           });
}

void key_ripple::add_ring(int key, int speed, bool is_random)
{
    m_rings.push_back({place_of_led(m_rows, key).value_or(QPoint(0, 1)), speed, is_random});
}

void key_ripple::add_random_ring(int speed)
{
    QVector<int> keys;
    for (int key = 0; key < int(m_field.keys.size()); ++key)
        if (shows_here(m_field.keys[key], speed))
            keys.append(key);
    if (!keys.isEmpty())
        add_ring(keys[QRandomGenerator::global()->bounded(keys.size())], speed, true);
}

void key_ripple::step(int speed)
{
    cyclic_effect::step(speed);
    const auto is_random_here = [speed](const ring &each) { return each.is_random && each.speed == speed; };
    if (m_settings.plays_by_itself && std::ranges::none_of(m_rings, is_random_here))
        add_random_ring(speed);
    for (ring &each : m_rings)
        if (each.speed == speed) {
            draw(each);
            ++each.radius;
        }
    std::erase_if(m_rings, [this](const ring &each) { return each.radius > m_last_radius; });
}

void key_ripple::step_reaction(int key, cycle &own)
{
    if (advance(own))
        end_cycle(key);
}

// Paints the ring, and gives back the keys that it has just left.
void key_ripple::draw(const ring &shown)
{
    for (int y = 0; y < m_rows.size(); ++y)
        for (int x = 0; x < m_rows[y].size(); ++x) {
            const double depth = shown.radius - std::hypot(x - shown.centre.x(), y - shown.centre.y());
            if (depth >= 0 && depth < m_width + 1)
                m_field.paint_ring(
                    m_rows[y][x], ring_colors[std::min(int(depth), m_width - 1)], depth < m_width);
        }
}
