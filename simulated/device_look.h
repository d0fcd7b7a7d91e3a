#pragma once

#include "keys/keyboard_layout.h"

#include <vector>

// How the desk draws a device.
struct device_look {
    enum shape_kind { mouse, keyboard, headset, microphone, pad, dock, receiver };
    struct led {
        QPointF place; // in parts of the body's width and height
        int key = 0; // the one that it lights
    };

    shape_kind shape = receiver;
    key_layout layout = {};
    std::vector<led> leds = {};

    QRectF body() const; // in the units of the layout
};

device_look keyboard_look(const key_layout &layout); // an LED under every key, in the layout's order

// LEDs in the usual places: wheel, then two stripes from front to back, then the logo. A single one is the
// logo.
device_look mouse_look(const key_layout &layout, int leds);
