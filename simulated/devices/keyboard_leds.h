#pragma once

#include "products/keyboards/keyboard_model.h"

#include <QColor>

// What the LEDs of a keyboard that speaks in tables show.
struct keyboard_leds {
    const keyboard_model &model; // for which key has which LED
    QByteArray record; // of the light
    int colors_at; // in it, where a keyboard that is lit by presets has colours of its own
    QByteArray key_colors; // the Fenk's record 23
    QByteArray frame; // empty while the keyboard lights itself
    int effect; // as its page numbers it
    double speed; // both from 0 to 1
    double brightness;

    QColor of(const layout_key &key, double place) const; // the place runs from 0 to 1, left to right
    QVector<QColor> own_colors(const key_layout &keys) const; // in which it lights itself

private:
    QColor from_frame(int id, double place) const;
    QColor own_color(int id, double place) const;
};

// The Vambo Orva has six zones.
int vambo_zone_at(double place);
int vambo_color_at(int zone); // red, green, blue and alpha in its light
QByteArray vambo_keys_in(int zone); // as it reports them
QColor vambo_hue(int step); // of its dial
