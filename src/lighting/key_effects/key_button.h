#pragma once

#include "contracts/custom_key_lighting.h"
#include "lighting/key_effects/color_list.h"

// What one key, or one zone of a keyboard, shows.
struct key_button {
    // Speed 3 takes a step at every tick of the effect, 2 at every second, 1 at every third.
    struct effect_part {
        int effect = 0;
        int speed = 2;
        color_list colors;
    };

    bool is_lit = false;
    bool is_absent = false; // on this region's keyboard; for the keyboard's own use
    int alpha = 255;
    float brightness = 1; // of the colour
    QColor color{0, 161, 255};
    QColor base_color = color; // what the user gave it
    std::optional<QColor> ring_color; // while a ripple passes

    effect_part own; // in step with all keys of the same effect and speed
    std::optional<effect_part> reaction; // covers the own part, and keeps its own time
    int trigger = key_trigger::always; // of what is shown

    const effect_part &shown_part() const { return reaction ? *reaction : own; }
    QColor display_color() const; // at the key's brightness, with its alpha
    QColor light() const; // the same with the alpha worked in

    void show(const QColor &now);
    void set_base_color(const QColor &now);
    void set_brightness_level(int level) { brightness = qBound(0, level, 5) / 5.0f; }

    // False when the key shows this trigger already, or a stronger one.
    bool take_trigger(int next);
};
