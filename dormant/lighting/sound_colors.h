#pragma once

#include <QColor>
#include <QVector>

#include <optional>

// A third way to choose from a range of colours; nothing when the range has no such entry.
std::optional<QRgb> color_for_time(const QVector<QRgb> &range, qint64 ms, int period = 12000);

struct hsl_color {
    double hue; // up to 65535
    double saturation; // up to 255, like the next
    double lightness;
};
hsl_color rgb_to_hsl(QRgb color);
