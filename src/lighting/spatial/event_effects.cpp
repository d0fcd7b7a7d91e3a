#include "lighting/spatial/event_effects.h"

#include "foundation/log.h"
#include "lighting/spatial/smooth_step.h"

#include <QtMath>

namespace
{
ColorF drawn(const ColorF &color, double weight, const ColorF &below, float lightness)
{
    return color.over(below, float(weight)).saturated(0.5f, lightness);
}

void log_update(const QString &effect)
{
    write_log(effect + " event UpdatePIDs.", false);
    write_log(effect + " event UpdatePIDs finished.", false);
}
} // namespace

// --- glows ---

void click_glows::fit_to(const desk &on)
{
    log_update("Click");
    m_is_for_mouse = on.is_one_mouse();
    m_reach = on.led_span() * 3 / 2;
    m_glows.clear();
}

void click_glows::add(QPoint place, qint64 now)
{
    const auto same = std::ranges::find(m_glows, place, &glow::place);
    if (same != m_glows.end())
        same->pressed_at = now;
    else
        m_glows.push_back({place, now});
}

void click_glows::step(qint64 now)
{
    constexpr int rise_end = 30; // ms after the press
    constexpr int hold_end = 400;
    for (glow &each : m_glows) {
        if (now - each.pressed_at < rise_end)
            each.phase = std::min(each.phase + (m_is_for_mouse ? 0.01 : 0.03), 1.0);
        else if (now - each.pressed_at > hold_end)
            each.phase -= m_is_for_mouse ? 0.015 : 0.025;
    }
    std::erase_if(m_glows, [this](const glow &each) { return each.phase * m_reach <= 0; });
}

ColorF click_glows::color_at(
    QPoint cell, const ColorF &below, const ColorF &opposite_of, float lightness) const
{
    double strongest = 0;
    for (const glow &each : m_glows) {
        const double away = std::max(distance(cell, each.place), 0.1);
        const double damping = away < 1 ? (m_is_for_mouse ? 20 : 100) : (m_is_for_mouse ? 0.5 : 10);
        strongest = qBound(strongest, std::sin(each.phase * M_PI_2) * m_reach / away / damping, 1.0);
    }
    ColorF::hsl color = opposite_of.to_hsl();
    color.hue = std::fmod(color.hue + 0.5f, 1.0f);
    return drawn(ColorF::from_hsl(color), std::sin(strongest * strongest * M_PI_2), below, lightness);
}

// --- rings ---

void dpi_rings::fit_to(const desk &on)
{
    log_update("DPI");
    const QRect bounds = on.led_bounds();
    m_centre = bounds.topLeft() + QPoint(bounds.width() / 2, bounds.height() / 2);
    m_largest = on.led_span();
}

void dpi_rings::add(const ColorF &color, bool grows)
{
    m_rings.push_back({color, grows ? 1 : m_largest, grows ? 2 : -2});
}

void dpi_rings::step()
{
    for (ring &each : m_rings)
        each.radius += each.growth;
    std::erase_if(m_rings, [this](const ring &each) { return each.radius <= 0 || each.radius > m_largest; });
}

// Only the smallest ring shows, and not in the inner half of its circle.
ColorF dpi_rings::color_at(QPoint cell, const ColorF &below, float lightness) const
{
    constexpr int width = 12;
    const auto smallest = std::ranges::min_element(m_rings, {}, &ring::radius);
    if (smallest == m_rings.end())
        return below;
    const double away = distance(cell, m_centre);
    const double inside = smallest->radius - away;
    if (inside >= away || inside > width)
        return below;
    return drawn(
        smallest->color, inside == width / 2 ? 1 : std::cos(inside / width * M_PI_2), below, lightness);
}

// --- the circle ---

void flip_shift_circle::fit_to(const desk &on)
{
    constexpr int halm_orva = 0x2CF2; // whose two LEDs lie close together
    log_update("FlipShift");
    m_largest = on.pids() == QVector{halm_orva} ? 25 : on.led_span();
}

void flip_shift_circle::set_held(bool is_held, QPoint place, qint64 now)
{
    m_is_active |= is_held;
    m_is_held = is_held;
    m_centre = place;
    m_changed_at = now;
}

void flip_shift_circle::step(qint64 now)
{
    constexpr double duration = 500; // ms
    if (!m_is_active)
        return;
    const double way = smooth_step((now - m_changed_at) / duration);
    m_radius = int(m_largest * (m_is_held ? way : 1 - way));
    m_is_active = m_is_held || m_radius > 0;
}

ColorF flip_shift_circle::color_at(QPoint cell, const ColorF &below, float lightness) const
{
    const double away = distance(cell, m_centre);
    if (away >= m_radius)
        return below;
    return drawn(ColorF::from_bytes(50, 162, 219), std::cos(away / m_radius * M_PI_2), below, lightness);
}
