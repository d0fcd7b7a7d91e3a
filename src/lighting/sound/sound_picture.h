#pragma once

#include <QColor>
#include <QVector>

#include <bitset>

// Sound drawn on a full-size keyboard: each band is a narrow column that fills from the bottom, and all keys
// that are filled far enough light in one colour.

constexpr int band_count = 115;
constexpr int band_height = 30;
using key_flags = std::bitset<110>; // keys in reading order

// Gathers the bands of several moments into one picture.
class band_smoother
{
public:
    explicit band_smoother(int moments)
        : m_moments(moments)
    {
    }

    bool take(QVector<int> &bands); // true when they are to be shown; then they hold what was gathered

private:
    const int m_moments;
    int m_taken = 0;
    QVector<int> m_sums;
};

void divide_levels(QVector<int> &bands, int count = 0); // into heights: the first so many, or all

// The sensitivity goes from 1 to 5; 0 is the middle.
key_flags keys_under(const QVector<int> &heights, int sensitivity = 5);

// Two ways to choose from a range of colours, with green and blue exchanged. Nothing when it has no such
// entry.
std::optional<QRgb> color_for_level(const QVector<QRgb> &range, int level, int step = 9);
std::optional<QRgb> color_for_loudest_band(const QVector<QRgb> &range, const QVector<int> &bands);

QRgb pure_color(QRgb color, float brightness = 1); // of the same hue; red for a grey
