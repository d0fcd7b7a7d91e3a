#pragma once

#include "keys/keyboard_layout.h"

#include <QColor>
#include <QMap>

// A Kaldor's LEDs hang on twelve drivers, twelve on each; without a number pad eight drivers do. A frame has
// four bytes of head, then for each driver the red of its LEDs, their green and their blue.
namespace kaldor_leds
{
constexpr int channel_step = 12; // from an LED's red to its green, and on to its blue

// In the order of the keys, but for four that are wired elsewhere.
constexpr int led_of_full_size(int key_id)
{
    return key_id == 1  ? 0
        : key_id == 2   ? 11
        : key_id <= 12  ? key_id - 2
        : key_id == 122 ? 133
        : key_id == 123 ? 128
                        : key_id - 1;
}

constexpr int red_position(int key_id, keyboard_size size) // -1: the key has no LED
{
    // Without a number pad the rows are shorter, and each begins at an LED of its own.
    constexpr struct {
        int first, last, last_of_small, led_of_small;
    } rows[] = {{1, 16, 13, 0}, {22, 43, 39, 16}, {45, 65, 61, 34}, {67, 83, 80, 51}, {86, 104, 100, 65},
        {106, 123, 121, 80}};
    const bool is_full = size == keyboard_size::full;
    for (const auto &[first, last, last_of_small, led_of_small] : rows)
        if (key_id >= first && key_id <= (is_full ? last : last_of_small)) {
            const int led = is_full ? led_of_full_size(key_id) : led_of_small + key_id - first;
            return 4 + led / channel_step * 3 * channel_step + led % channel_step;
        }
    return -1;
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
