#include "lighting/spatial/color.h"

#include <QDebug>

#include <algorithm>

namespace
{
float hundredths(float value)
{
    return qRound(value * 100) / 100.0f;
}
} // namespace

ColorF ColorF::from_hsl(const hsl &color)
{
    const float degrees = hundredths(color.hue * 360);
    const float saturation = hundredths(color.saturation);
    const float lightness = hundredths(color.lightness);
    if (degrees < 0 || degrees > 360)
        qDebug() << "hue" << degrees << "Value must be within a range of 0 - 360." << color.hue;
    if (saturation < 0 || saturation > 1)
        qDebug() << "saturation" << saturation << "Value must be within a range of 0 - 1.";
    if (lightness < 0 || lightness > 1)
        qDebug() << "brightness" << lightness << "Value must be within a range of 0 - 1.";

    const float spread = saturation * std::min(lightness, 1 - lightness);
    const auto part = [&](float strongest_at) {
        const float away = std::abs(std::remainder(degrees - strongest_at, 360.0f));
        return lightness + spread * std::clamp(3 - away / 30, -1.0f, 1.0f);
    };
    return {part(0), part(120), part(240)};
}

ColorF::hsl ColorF::to_hsl() const
{
    const auto [least, most] = std::minmax({red, green, blue});
    const float lightness = (most + least) / 2;
    const float spread = most - least;
    if (spread == 0)
        return {0, 0, lightness};
    const float sixths = most == red ? (green - blue) / spread + (green < blue ? 6 : 0)
        : most == green              ? (blue - red) / spread + 2
                                     : (red - green) / spread + 4;
    return {sixths / 6, spread / (lightness > 0.5f ? 2 - most - least : most + least), lightness};
}

ColorF ColorF::saturated(float share, float lightness) const
{
    const hsl own = to_hsl();
    return from_hsl(
        {own.hue, own.saturation + std::clamp(share, 0.01f, 1.0f) * (1 - own.saturation), lightness});
}

// What lies below counts with the rest of the weight, and shines through by the rest again.
ColorF ColorF::over(const ColorF &below, float weight) const
{
    const float rest = (1 - weight) * (1 - weight);
    const auto mix = [&](float own, float other) {
        return std::clamp((own * weight + other * rest) / (weight + rest), 0.0f, 1.0f);
    };
    return {mix(red, below.red), mix(green, below.green), mix(blue, below.blue)};
}
