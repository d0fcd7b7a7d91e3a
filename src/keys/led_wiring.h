#pragma once

#include "keys/keyboard_layout.h"

#include <QColor>
#include <QMap>

// A Kaldor's LEDs hang on twelve drivers, twelve on each. A frame has four bytes of head, then for each
// driver the red of its LEDs, their green and their blue.
namespace kaldor_leds
{
constexpr int channel_step = 12; // from an LED's red to its green, and on to its blue

constexpr int red_position(int key_id)
{
    const int led = key_id == 1 ? 0
        : key_id == 2           ? 11
        : key_id <= 12          ? key_id - 2
        : key_id == 122         ? 133
        : key_id == 123         ? 128
                                : key_id - 1;
    return 4 + led / channel_step * 3 * channel_step + led % channel_step;
}

inline QByteArray make_frame(const QMap<int, QColor> &lights) // by key
{
    QByteArray frame = QByteArray("\xA1\x01\x01\xB4").leftJustified(436, 0);
    for (auto light = lights.begin(); light != lights.end(); ++light) {
        int at = red_position(light.key());
        for (const int part : {light->red(), light->green(), light->blue()})
            frame[std::exchange(at, at + channel_step)] = char(part);
    }
    return frame;
}

// Of the Kaldor with white LEDs: a byte for each wire, but for the two that number the halves. -1 for none.
inline int white_position(int key_id)
{
    const int wire = keyboard_key(key_id).wire;
    return wire < 0 ? -1 : wire + (wire < 63 ? 1 : 2);
}
} // namespace kaldor_leds
