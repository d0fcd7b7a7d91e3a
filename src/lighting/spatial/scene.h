#pragma once

#include "lighting/spatial/ambient_lights.h"
#include "lighting/spatial/event_effects.h"

// The spatial picture as time goes on, shown on the devices of a desk.
class scene
{
public:
    explicit scene(desk &on)
        : m_desk(on)
        , m_lights(on)
    {
        fit_effects();
    }

    void on_devices_changed(); // the lights begin anew
    void on_input(int kind, int value, bool is_pressed, int pid, const ColorF &color, qint64 now);
    void step(qint64 now, float speed);
    void show(float lightness) const;

private:
    void fit_effects();

    desk &m_desk;
    ambient_lights m_lights;
    flip_shift_circle m_circle;
    click_glows m_glows;
    dpi_rings m_rings;
};
