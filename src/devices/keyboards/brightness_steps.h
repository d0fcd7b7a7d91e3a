#pragma once

#include <QtGlobal>

#include <algorithm>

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
