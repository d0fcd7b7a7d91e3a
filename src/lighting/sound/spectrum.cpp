#include "lighting/sound/spectrum.h"

#include <QtMath>

#include <bit>

#include <kiss_fftr.h>

namespace
{
// A pure tone of full strength has 1 in its bin.
QVector<float> magnitudes_of(const QVector<sound_tap::sample> &moment)
{
    const int length = moment.size() / 2 * 2;
    QVector<float> windowed(length);
    for (int i = 0; i < length; ++i)
        windowed[i] =
            float((moment[i].left + moment[i].right) / 65536.0 * (1 - std::cos(2 * M_PI * i / length)));

    QVector<kiss_fft_cpx> bins(length / 2 + 1);
    kiss_fftr_cfg plan = kiss_fftr_alloc(length, 0, nullptr, nullptr);
    kiss_fftr(plan, windowed.constData(), bins.data());
    kiss_fftr_free(plan);

    QVector<float> magnitudes;
    for (const kiss_fft_cpx &bin : bins.mid(0, length / 2))
        magnitudes.append(std::hypot(bin.r, bin.i) * 2 / length);
    return magnitudes;
}
} // namespace

int level_of(const QVector<sound_tap::sample> &moment)
{
    int level = 0;
    for (const sound_tap::sample &sample : moment)
        level = std::max(level, std::abs(sample.left));
    return level;
}

bool is_spectrum_size(int bins)
{
    return bins >= 128 && bins <= 8192 && std::has_single_bit(unsigned(bins));
}

QVector<int> bands_of(const QVector<sound_tap::sample> &moment, int count)
{
    const QVector<float> magnitudes = magnitudes_of(moment);
    QVector<int> bands;
    for (int bin = 0; bands.size() < count;) {
        const int edge = int(std::pow(2, bands.size() * 10.0 / std::max(count - 1, 1)));
        float peak = 0;
        do
            peak = std::max(peak, magnitudes.value(++bin));
        while (bin < edge);
        bands.append(qBound(0, int(std::sqrt(peak) * 3 * highest_band - 4), highest_band));
    }
    return bands;
}
