#pragma once

#include "keys/keyboard_layout.h"

#include <QColor>
#include <QMap>

// A Kaldor's LEDs hang on twelve drivers, twelve on each; without a number pad eight drivers do. A frame has
// four bytes of head, then for each driver the red of its LEDs, their green and their blue.
namespace kaldor_leds
{
constexpr int channel_step = 12; // from an LED's red to its green, and on to its blue

constexpr int led_of_full_size(int key_id)
{
    return key_id == 1  ? 0
        : key_id == 2   ? 11
        : key_id <= 12  ? key_id - 2
        : key_id == 122 ? 133
        : key_id == 123 ? 128
                        : key_id - 1;
}

// Here they follow each other as the keys do. -1 for none.
constexpr int led_without_number_pad(int key_id)
{
    constexpr struct {
        int first, last;
    } rows[] = {{1, 16}, {22, 39}, {45, 61}, {67, 80}, {86, 100}, {106, 121}};
    int led = 0;
    for (const auto &[first, last] : rows) {
        if (key_id >= first && key_id <= last)
            return led + key_id - first;
        led += last - first + 1;
    }
    return -1;
}

constexpr int red_position(int key_id, keyboard_size size = keyboard_size::full) // -1 for none
{
    const int led = size == keyboard_size::full ? led_of_full_size(key_id) : led_without_number_pad(key_id);
    return led < 0 ? -1 : 4 + led / channel_step * 3 * channel_step + led % channel_step;
}

inline QByteArray make_frame(
    const QMap<int, QColor> &lights, keyboard_size size = keyboard_size::full) // by key
{
    QByteArray frame = QByteArray("\xA1\x01\x01\xB4").leftJustified(436, 0);
    for (auto light = lights.begin(); light != lights.end(); ++light) {
        int at = red_position(light.key(), size);
        if (at < 0)
            continue;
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
