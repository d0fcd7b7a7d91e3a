#include "lighting/spatial/scene.h"

#include "contracts/spatial_engine.h"

void scene::on_devices_changed()
{
    m_lights = ambient_lights(m_desk);
    fit_effects();
}

void scene::fit_effects()
{
    m_glows.fit_to(m_desk);
    m_circle.fit_to(m_desk);
    m_rings.fit_to(m_desk);
}

void scene::on_input(int kind, int value, bool is_pressed, int pid, const ColorF &color, qint64 now)
{
    switch (kind) {
    case OIK_LIGHT_INPUT:
        m_lights.nudge(value);
        break;
    case OIK_CLICK: // one keyboard's keys are counted from 0 in the layout file
        m_glows.add(m_desk.led_point(pid == desk::knob_keyboard ? std::max(value, 0) - 1 : value, pid), now);
        break;
    case OIK_DPI:
        m_rings.add(color, value != 0);
        break;
    case OIK_FLIP_SHIFT:
        m_circle.set_held(is_pressed, m_desk.led_point(value, pid), now);
        break;
    }
}

void scene::step(qint64 now, float speed)
{
    m_lights.step(now, speed);
    m_rings.step();
    m_glows.step(now);
    m_circle.step(now);
}

void scene::show(float lightness) const
{
    const ColorF light_centre = m_lights.color_at_distance(0, lightness);
    m_desk.show([&](QPoint cell) {
        ColorF color = m_lights.color_at(cell, lightness);
        if (m_circle.is_active())
            color = m_circle.color_at(cell, color, lightness);
        if (m_glows.is_active())
            color = m_glows.color_at(cell, color, light_centre, lightness);
        if (m_rings.is_active())
            color = m_rings.color_at(cell, color, lightness);
        return color;
    });
}
