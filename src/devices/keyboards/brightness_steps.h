#pragma once

#include <QtGlobal>

#include <algorithm>
#include <array>

// A Kaldor counts its brightness in steps: none, none, 48, 51, 54 ... 240, 245, 250, 255.
constexpr int brightness_of(int step)
{
    return step < 2 ? 0 : step < 67 ? 42 + 3 * step : std::min(245 + 5 * (step - 67), 255);
}

constexpr quint8 step_of(int brightness)
{
    if (brightness <= 0 || brightness > 255)
        return 0;
    return quint8(brightness > 240 ? 67 + (brightness - 241) / 5 : 2 + std::max(0, brightness - 46) / 3);
}

struct brightness_levels {
    static constexpr int highest = 69;
    std::array<quint8, 20> lowest; // the others are those of a Kaldor

    constexpr int brightness(int level) const { return level < 20 ? lowest[level] : brightness_of(level); }
    constexpr quint8 level(int wanted) const // the first that is so bright
    {
        quint8 found = 0;
        while (found < highest && brightness(found) < wanted)
            ++found;
        return found;
    }

    // How much the brightness changes over seven levels.
    constexpr int step_from(int now, bool is_up) const
    {
        return brightness(std::clamp(level(now) + (is_up ? 7 : -7), 0, highest)) - brightness(level(now));
    }
};

constexpr brightness_levels kaldor_levels = {
    {0, 0, 48, 51, 54, 57, 60, 63, 66, 69, 72, 75, 78, 81, 84, 87, 90, 93, 96, 99}};
constexpr brightness_levels kaldor2_levels = {
    {0, 0, 13, 20, 27, 34, 40, 45, 50, 55, 60, 65, 70, 75, 79, 83, 87, 91, 95, 99}};
