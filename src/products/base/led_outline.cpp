#include "products/base/led_outline.h"

#include <QPainterPath>

namespace
{
struct drawing {
    QSizeF size;
    QVector<QRectF> pieces; // of its body
    QVector<QPointF> leds;
    double radius = 0.6; // of their corners
    QRectF bow = {}; // the upper half of this ellipse is a headband
};

drawing drawing_of(led_outline outline)
{
    switch (outline) {
    case led_outline::pad:
        return {{9, 7}, {{0.5, 0.5, 8, 6}}, {{1.5, 3.5}, {7.5, 3.5}}};
    case led_outline::wide_pad:
        return {{13, 6}, {{0.5, 0.5, 12, 5}}, {{1.5, 3}, {11.5, 3}}};
    case led_outline::microphone:
        return {
            {5, 8}, {{1.3, 0.5, 2.4, 4.8}, {2.2, 4.8, 0.6, 2.2}, {0.8, 6.8, 3.4, 0.7}}, {{2.5, 3.8}}, 1.1};
    case led_outline::dock:
        return {{6, 8}, {{0.5, 0.5, 5, 7}}, {{1.4, 5.7}, {1.4, 2.3}, {4.6, 2.3}, {4.6, 5.7}}};
    case led_outline::headset:
        break;
    }
    return {{8, 8}, {{0.6, 3.4, 1.5, 2.8}, {1.7, 3.15, 1, 3.3}, {5.9, 3.4, 1.5, 2.8}, {5.3, 3.15, 1, 3.3}},
        {{1.4, 4.8}, {6.6, 4.8}, {3, 7.2}, {4, 7.2}, {5, 7.2}}, // the last three are those of a dock
        0.7, {1, 0.4, 6, 7}};
}

QPolygonF body_of(const drawing &drawn)
{
    constexpr double fine = 100; // curves are cut into lines by their size
    const QTransform enlarged = QTransform::fromScale(fine, fine);
    QPainterPath body;
    if (!drawn.bow.isNull()) {
        const QRectF outer = enlarged.mapRect(drawn.bow);
        body.arcMoveTo(outer, 0);
        body.arcTo(outer, 0, 180);
        body.arcTo(outer - QMarginsF(0.4, 0.7, 0.4, 0.7) * fine, 180, -180);
        body.closeSubpath();
    }
    for (const QRectF &piece : drawn.pieces) {
        QPainterPath rounded;
        rounded.addRoundedRect(enlarged.mapRect(piece), drawn.radius * fine, drawn.radius * fine);
        body |= rounded;
    }
    return enlarged.inverted().map(body.toFillPolygon());
}
} // namespace

std::function<key_layout()> leds_on(led_outline outline, int count)
{
    return [=] {
        const drawing drawn = drawing_of(outline);
        key_layout layout{.size = drawn.size, .body = body_of(drawn)};
        for (int led = 0; led < count; ++led)
            layout.keys.append({.id = led + 1,
                .place = {drawn.leds[led] - QPointF(0.4, 0.4), QSizeF(0.8, 0.8)},
                .shape = layout_key::knob,
                .label = " "});
        return layout;
    };
}
