#include "persistence/record.h"

#include <QtEndian>

#include <numeric>

color_image_t to_image(const QColor &color)
{
    if (!color.isValid())
        return {};
    const QRgba64 rgb = color.rgba64();
    return {.spec = QColor::Rgb,
        .alpha = rgb.alpha(),
        .red = rgb.red(),
        .green = rgb.green(),
        .blue = rgb.blue()};
}

QColor to_color(const color_image_t &image)
{
    if (image.spec != QColor::Rgb)
        return {};
    return QColor::fromRgba64(image.red, image.green, image.blue, image.alpha);
}

void store_block_sum(void *block, int sum_at)
{
    const auto bytes = static_cast<quint8 *>(block);
    qToLittleEndian(std::accumulate(bytes, bytes + sum_at, quint16(0)), bytes + sum_at);
}
