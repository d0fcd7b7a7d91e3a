#include "lighting/spatial/wandering_light.h"

#include "lighting/spatial/smooth_step.h"

#include <QRandomGenerator>
#include <QTransform>

namespace
{
constexpr int width = picture_area.width();
constexpr int height = picture_area.height();
constexpr int shortest_way = 5; // cells

int draw(int least, int most)
{
    return QRandomGenerator::global()->bounded(least, most + 1);
}

QPointF any_corner()
{
    return QPoint(draw(0, 1) ? draw(width / 5, width / 3) : draw(2 * width / 3, 4 * width / 5),
        draw(0, 1) ? draw(height / 10, height / 4) : draw(3 * height / 4, 9 * height / 10));
}

int any_duration() // some three seconds
{
    const int extra = draw(0, 100);
    return (draw(1800, 2200) - extra) / 14 * 20 + extra;
}
} // namespace

wandering_light::wandering_light(const desk &on)
    : m_desk(&on)
    , m_position(draw(0, width), draw(0, height))
    , m_start(m_position)
{
    if (distance(m_start, m_target) < shortest_way)
        head_for_a_corner();
}

void wandering_light::head_for_a_corner()
{
    m_start = m_position;
    m_glided = 0;
    do
        m_target = any_corner();
    while (distance(m_start, m_target) < shortest_way);
}

void wandering_light::step(qint64 now, float speed)
{
    if (distance(m_position, m_target) < 1) {
        head_for_a_corner();
        m_duration = any_duration();
    }
    m_glided += now - std::exchange(m_last_step, now).value_or(now);
    const double time = m_duration ? double(m_glided) / m_duration * (speed == 0 ? 1 : speed) : 1;
    m_position = m_start + smooth_step(time) * (m_target - m_start);
}

// A light that is pushed far out of the picture comes in from the other side.
void wandering_light::nudge(int direction)
{
    const int sign = direction > 0 ? 1 : -1;
    const auto wrapped = [](double value, int end, int from_start, int from_end) {
        return value < -radius ? from_end : value > end + radius ? from_start : value;
    };
    const int span = m_desk->led_bounds().width();
    switch (std::abs(direction % 3)) {
    case 1:
        m_position.setY(wrapped(m_position.y() + sign, height, 0, height));
        break;
    case 2:
        m_position.setX(wrapped(m_position.x() + sign, span, -radius, span + radius));
        break;
    default:
        m_position = turned_round_knob(15 * sign);
    }
    head_for_a_corner();
}

QPointF wandering_light::turned_round_knob(double degrees) const
{
    const QPointF knob(
        m_desk->led_point(38, desk::knob_keyboard).x(), m_desk->led_point(16, desk::knob_keyboard).y());
    return knob + QTransform().rotate(degrees).map(m_position - knob);
}
