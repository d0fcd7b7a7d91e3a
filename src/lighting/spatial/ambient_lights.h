#pragma once

#include "lighting/spatial/wandering_light.h"

#include <vector>

// The ground of the picture: one wandering light, or five when there is a keyboard with a light in every key.
// Each cell takes its colour from the nearest. All have the same hue, which turns slowly.
class ambient_lights
{
public:
    explicit ambient_lights(const desk &on);

    void step(qint64 now, float speed); // once for each frame
    void nudge(int direction); // the lights then stand still for a frame

    ColorF color_at(QPoint cell, float lightness) const;
    ColorF color_at_distance(double cells, float lightness) const; // from a light
    const std::vector<wandering_light> &lights() const { return m_lights; }

private:
    std::vector<wandering_light> m_lights;
    bool m_is_held = false;
    int m_frames = 0; // with this hue
    int m_hue;
    float m_purity = 0; // how far colours are brought towards pure ones
};
