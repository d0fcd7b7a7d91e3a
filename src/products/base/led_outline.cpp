#include "products/base/led_outline.h"

#include <QPainterPath>

namespace
{
struct drawing {
    QSizeF size;
    QVector<QRectF> pieces; // of its body
    QVector<QPointF> leds;
};

drawing drawing_of(led_outline outline)
{
    switch (outline) {
    case led_outline::pad:
        return {{9, 7}, {{0.5, 0.5, 8, 6}}, {{1.5, 3.5}, {7.5, 3.5}}};
    case led_outline::wide_pad:
        return {{13, 6}, {{0.5, 0.5, 12, 5}}, {{1.5, 3}, {11.5, 3}}};
    case led_outline::microphone:
        return {{5, 8}, {{1.3, 0.5, 2.4, 4.8}, {2.2, 4.8, 0.6, 2.2}, {0.8, 6.8, 3.4, 0.7}}, {{2.5, 3.8}}};
    case led_outline::dock:
        return {{6, 8}, {{0.5, 0.5, 5, 7}}, {{1.4, 5.7}, {1.4, 2.3}, {4.6, 2.3}, {4.6, 5.7}}};
    case led_outline::headset:
        break;
    }
    return {{8, 8},
        {{1.2, 0.5, 5.6, 0.8}, {1.1, 0.6, 0.6, 3}, {6.3, 0.6, 0.6, 3}, {0.5, 3, 1.9, 3.2},
            {5.6, 3, 1.9, 3.2}},
        {{1.45, 4.6}, {6.55, 4.6}, {3, 7.2}, {4, 7.2}, {5, 7.2}}}; // the last three are those of a dock
}
} // namespace

std::function<key_layout()> leds_on(led_outline outline, int count)
{
    return [=] {
        const drawing drawn = drawing_of(outline);
        QPainterPath body;
        for (const QRectF &piece : drawn.pieces) {
            constexpr double fine = 100; // curves are cut into lines by their size
            QPainterPath rounded;
            rounded.addRoundedRect({piece.topLeft() * fine, piece.size() * fine}, 60, 60);
            body |= rounded;
        }
        key_layout layout{
            .size = drawn.size, .body = QTransform::fromScale(0.01, 0.01).map(body.toFillPolygon())};
        for (int led = 0; led < count; ++led)
            layout.keys.append({.id = led + 1,
                .place = {drawn.leds[led] - QPointF(0.4, 0.4), QSizeF(0.8, 0.8)},
                .shape = layout_key::knob,
                .label = " "});
        return layout;
    };
}
