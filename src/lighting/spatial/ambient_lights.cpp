#include "lighting/spatial/ambient_lights.h"

#include "foundation/log.h"

#include <QRandomGenerator>
#include <QtMath>

namespace
{
constexpr int hues = 180;
constexpr int frames_per_hue = 5;
constexpr int big_keyboards[] = {desk::knob_keyboard, 0x3098, 0x311A, 0x2EE2};

ColorF pure(int hue)
{
    return ColorF::from_hsl({float(hue % hues) / hues, 1, 0.5f});
}
} // namespace

ambient_lights::ambient_lights(const desk &on)
    : m_hue(QRandomGenerator::global()->bounded(hues))
{
    write_log("LightContainer UpdatePIDs.", false);
    const bool has_keyboard =
        std::ranges::any_of(big_keyboards, [&on](int pid) { return on.pids().contains(pid); });
    for (int count = has_keyboard ? 5 : 1; count > 0; --count)
        m_lights.emplace_back(on);
    write_log("LightContainer UpdatePIDs finished.", false);
}

void ambient_lights::step(qint64 now, float speed)
{
    if (m_frames++ == frames_per_hue) {
        m_frames = 1;
        m_hue = (m_hue + 1) % hues;
        m_purity = 1 - 0.3f * m_hue / hues;
    }
    if (std::exchange(m_is_held, false))
        return;
    for (wandering_light &light : m_lights)
        light.step(now, speed);
}

void ambient_lights::nudge(int direction)
{
    m_is_held = true;
    for (wandering_light &light : m_lights)
        light.nudge(direction);
}

ColorF ambient_lights::color_at(QPoint cell, float lightness) const
{
    double nearest = qInf();
    for (const wandering_light &light : m_lights)
        nearest = std::min(nearest, distance(cell, light.position()));
    return color_at_distance(nearest, lightness);
}

// Around a light lies the hue a quarter turn further.
ColorF ambient_lights::color_at_distance(double cells, float lightness) const
{
    const float weight = float(std::max(std::cos(cells / wandering_light::radius * M_PI_2), 0.0));
    return pure(m_hue).over(pure(m_hue + hues / 4), weight).saturated(m_purity, lightness);
}
