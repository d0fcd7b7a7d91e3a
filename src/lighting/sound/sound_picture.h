#pragma once

#include <QColor>
#include <QVector>

#include <bitset>

// Sound drawn on a full-size keyboard: each band is a narrow column that fills from the bottom, and all keys
// that are filled far enough light in one colour.

constexpr int band_count = 115;
constexpr int band_height = 30;
using key_flags = std::bitset<110>; // keys in reading order

// The sensitivity goes from 1 to 5; 0 is the middle.
key_flags keys_under(const QVector<int> &heights, int sensitivity = 5);

// Three ways to choose from a range of colours; nothing when it has no such entry. The first two exchange
// green and blue.
std::optional<QRgb> color_for_level(const QVector<QRgb> &range, int level, int step = 9);
std::optional<QRgb> color_for_loudest_band(const QVector<QRgb> &range, const QVector<int> &bands);
std::optional<QRgb> color_for_time(const QVector<QRgb> &range, qint64 ms, int period = 12000);

QRgb pure_color(QRgb color, float brightness = 1); // of the same hue; red for a grey
