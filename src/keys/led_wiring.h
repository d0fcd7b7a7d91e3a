#pragma once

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
} // namespace kaldor_leds
