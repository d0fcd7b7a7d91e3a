#include "dormant/lighting/sound_colors.h"

// The colour moves only at the very beginning of each period.
std::optional<QRgb> color_for_time(const QVector<QRgb> &range, qint64 ms, int period)
{
    const int index = int(ms % period * 2048 / period);
    return index < std::min(12, range.size()) ? std::optional(range[index]) : std::nullopt;
}

hsl_color rgb_to_hsl(QRgb color)
{
    const QColor hsl = QColor(color).toHsl();
    return {std::max(hsl.hslHueF(), 0.0) * 65535, hsl.hslSaturationF() * 255, hsl.lightnessF() * 255};
}
