#pragma once

#include "simulated/typed_input.h"

// A macro that a device plays by itself, read from the record that it holds.
struct own_macro {
    enum way_t { on_press, while_held, until_pressed_again };

    QVector<typed_input::step> steps;
    int way = on_press;
    int rounds = 1;

    // Of 2002 bytes: the rounds at 5, way and count at 78, then {usage, 1 down or 2 up, pause} for each key.
    static own_macro from_key_list(const QByteArray &record);
    // A stream of keys {bit 7 for up and the pause before it, usage} and pauses {0, unit, count}.
    static own_macro from_units(const QByteArray &units, int way, int rounds);

    void trigger(bool down, typed_input &output) const; // its key moved
};
