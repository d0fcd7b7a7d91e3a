#include "lighting/sound/sound_picture.h"

#include "lighting/sound/spectrum.h"

#include <map>

namespace
{
constexpr int gap = -1;

// The rows of keys from the top, with the lines of the picture that they cover.
const struct {
    int lowest;
    int highest;
    std::vector<std::pair<int, int>> keys_and_widths;
} key_rows[] = {
    {25, 29,
        {{gap, 6}, {0, 5}, {gap, 5}, {1, 5}, {2, 5}, {3, 4}, {4, 5}, {gap, 2}, {5, 5}, {6, 5}, {7, 5}, {8, 5},
            {gap, 2}, {9, 5}, {10, 5}, {11, 4}, {12, 5}, {gap, 2}, {13, 5}, {14, 4}, {15, 5}, {gap, 21}}},
    {19, 22,
        {{16, 5}, {gap, 1}, {17, 5}, {18, 5}, {19, 5}, {20, 5}, {21, 4}, {22, 5}, {23, 5}, {24, 5}, {25, 4},
            {26, 5}, {27, 5}, {28, 5}, {29, 5}, {30, 9}, {gap, 2}, {31, 5}, {32, 4}, {33, 5}, {gap, 2},
            {34, 5}, {35, 4}, {36, 5}, {37, 5}}},
    {14, 18,
        {{38, 5}, {gap, 1}, {39, 8}, {40, 4}, {41, 5}, {42, 5}, {43, 5}, {44, 5}, {45, 4}, {46, 5}, {47, 5},
            {48, 5}, {49, 4}, {50, 5}, {51, 5}, {52, 7}, {gap, 2}, {53, 5}, {54, 4}, {55, 5}, {gap, 2},
            {56, 5}, {57, 4}, {58, 5}, {59, 5}}},
    {9, 13,
        {{60, 5}, {gap, 1}, {61, 9}, {62, 5}, {63, 4}, {64, 5}, {65, 5}, {66, 5}, {67, 5}, {68, 4}, {69, 5},
            {70, 5}, {71, 5}, {72, 4}, {73, 5}, {52, 6}, {gap, 18}, {74, 5}, {75, 4}, {76, 5}, {59, 5}}},
    {5, 8,
        {{77, 5}, {gap, 1}, {78, 6}, {79, 5}, {80, 5}, {81, 5}, {82, 5}, {83, 4}, {84, 5}, {85, 5}, {86, 5},
            {87, 4}, {88, 5}, {89, 5}, {90, 13}, {gap, 7}, {91, 4}, {gap, 7}, {92, 5}, {93, 4}, {94, 5},
            {95, 5}}},
    {0, 4,
        {{96, 5}, {gap, 1}, {97, 8}, {98, 4}, {99, 6}, {100, 31}, {101, 6}, {102, 5}, {103, 5}, {104, 7},
            {gap, 2}, {105, 5}, {106, 4}, {107, 5}, {gap, 2}, {108, 9}, {109, 5}, {95, 5}}},
};

// Large keys light when half of their cells are filled.
const std::map<int, int> cells_of_large_keys = {{30, 18}, {39, 20}, {52, 32}, {59, 25}, {61, 22}, {78, 12},
    {90, 26}, {95, 22}, {97, 20}, {99, 15}, {100, 77}, {101, 15}, {104, 17}, {108, 22}};

std::optional<QRgb> exchanged_entry(const QVector<QRgb> &range, int index)
{
    if (index < 0 || index >= range.size())
        return {};
    return qRgb(qRed(range[index]), qBlue(range[index]), qGreen(range[index]));
}
} // namespace

bool band_smoother::take(QVector<int> &bands)
{
    if (m_moments <= 0)
        return true;
    if (m_taken == 0)
        m_sums.fill(0, bands.size());
    if (m_taken++ < m_moments) {
        std::ranges::transform(m_sums, bands, m_sums.begin(), std::plus());
        return false;
    }
    std::ranges::transform(m_sums, bands.begin(), [this](int sum) { return sum / (m_moments + 1); });
    m_taken = 0;
    return true;
}

void divide_levels(QVector<int> &bands, int count)
{
    for (int band = 0; band < bands.size() && (count == 0 || band < count); ++band)
        bands[band] /= highest_band / band_height;
}

key_flags keys_under(const QVector<int> &heights, int sensitivity)
{
    std::map<int, int> filled;
    for (const auto &row : key_rows)
        for (int band = 0; const auto &[key, width] : row.keys_and_widths)
            for (const int end = band + width; band < end; ++band)
                filled[key] += std::max(std::min(heights.value(band), row.highest) - row.lowest + 1, 0);
    filled.erase(gap);

    const int usually_needed = 13 - (sensitivity ? int(std::min(unsigned(sensitivity), 5u)) : 3);
    key_flags lit;
    for (const auto &[key, cells] : filled)
        lit[key] =
            cells >= (cells_of_large_keys.contains(key) ? cells_of_large_keys.at(key) : usually_needed);
    return lit;
}

std::optional<QRgb> color_for_level(const QVector<QRgb> &range, int level, int step)
{
    return exchanged_entry(range, qBound(1, level / std::max(step, 1), range.size()) - 1);
}

std::optional<QRgb> color_for_loudest_band(const QVector<QRgb> &range, const QVector<int> &bands)
{
    return exchanged_entry(range, 17 * int(std::max_element(bands.begin(), bands.end()) - bands.begin()));
}

QRgb pure_color(QRgb color, float brightness)
{
    const int least = std::min({qRed(color), qGreen(color), qBlue(color)});
    const int spread = std::max({qRed(color), qGreen(color), qBlue(color)}) - least;
    const double full = 255 * qBound(0.0f, brightness, 1.0f);
    const auto stretched = [=](int part) { return int(full * (part - least) / spread); };
    return spread ? qRgb(stretched(qRed(color)), stretched(qGreen(color)), stretched(qBlue(color)))
                  : qRgb(int(full), 0, 0);
}
