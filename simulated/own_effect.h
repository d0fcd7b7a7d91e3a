#pragma once

#include <QByteArray>
#include <QColor>
#include <QVector>

// The effects that a device's firmware runs without the computer, as the desk shows them.
struct own_effect {
    enum kind_t { off, steady, blinking, breathing, heartbeat, color_cycle, wave, snake };

    kind_t kind = steady;
    double speed = 0.5; // from 0 to 1
    double brightness = 1;

    static kind_t of_mode(
        int mode); // as most devices number them; the suite's own light is a wave without it

    // Now, of an LED with this colour of its own; the place runs from 0 to 1 along the device.
    QColor shown(const QColor &color, double place = 0) const;
};

// One of the LEDs that a device lights by itself.
struct own_led {
    own_effect effect;
    QColor color;

    // Pads and docks keep eight bytes for each LED: effect, speed, brightness, 0, and its colour. A colour is
    // red, green, blue and intensity.
    static own_led from_entry(const QByteArray &entry, double speed);
    static own_led from_color(const QByteArray &color, own_effect effect = {});

    QColor dimmed() const; // at its brightest
    static QVector<QColor> show(const QVector<own_led> &leds); // now, along the device
};
