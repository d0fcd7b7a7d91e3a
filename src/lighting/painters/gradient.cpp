#include "lighting/painters/gradient.h"

#include <QImage>
#include <QPainter>

QVector<QRgb> sample_gradient(const QGradientStops &stops, int count)
{
    if (count <= 0)
        return {};
    QLinearGradient gradient(0, 0, count, 0);
    for (const auto &[position, color] : stops)
        if (position >= 0 && position <= 1)
            gradient.setColorAt(position, color);

    QImage strip(count, 1, QImage::Format_RGB32);
    strip.fill(Qt::black);
    QPainter(&strip).fillRect(strip.rect(), gradient);
    const auto *pixels = reinterpret_cast<const QRgb *>(strip.constBits());
    return {pixels, pixels + count};
}

QGradientStops spread_colors(const QVector<QColor> &colors, double distance)
{
    QGradientStops stops;
    for (const QColor &color : colors)
        stops.append({std::min(stops.size() * distance, 1.0), color});
    return stops;
}
