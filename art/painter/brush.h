#pragma once

#include <QPainter>
#include <QPainterPath>

#include <cmath>
#include <functional>

// The suite's look: deep neutral greys, soft light edges, one accent.
namespace colour
{
inline const QColor accent(0x65, 0xc3, 0xf7);
inline const QColor accent_deep(0x12, 0x7a, 0xb8);
inline const QColor text(0xbc, 0xbc, 0xbc);
inline const QColor warning(0xff, 0xb0, 0x38);
inline const QColor danger(0xf0, 0x50, 0x48);
inline const QColor good(0x5a, 0xd0, 0x7a);
inline QColor light(qreal alpha)
{
    return QColor::fromRgbF(1, 1, 1, alpha);
}
inline QColor shade(qreal alpha)
{
    return QColor::fromRgbF(0, 0, 0, alpha);
}
inline QColor grey(int value, int alpha = 255)
{
    return QColor(value, value, value, alpha);
}
QColor with_alpha(QColor colour, qreal alpha);
QColor mix(const QColor &a, const QColor &b, qreal b_share);
} // namespace colour

// From the top to the bottom of an area.
QLinearGradient down_gradient(const QRectF &area, const QColor &top, const QColor &bottom);

QPainterPath rounded(const QRectF &area, qreal radius);

// A one-pixel line along the inner side of a rounded area, brighter at the top: the light edge.
void paint_edge(
    QPainter &p, const QRectF &area, qreal radius, const QColor &top, const QColor &bottom, qreal width = 1);

// Paints something blurred: shadows and light.
void paint_soft(QPainter &p, const QRectF &area, qreal radius, const std::function<void(QPainter &)> &paint);

// A shape that shines: a blurred halo and the shape itself.
void paint_light(
    QPainter &p, const QPainterPath &shape, const QColor &colour, qreal radius, qreal strength = 1);

// Letters as a shape, its baseline's left end at "at".
QPainterPath lettering(const QString &text, const QPointF &at, int pixel_size, int weight = 80,
    qreal spacing = 0, bool italic = false);
