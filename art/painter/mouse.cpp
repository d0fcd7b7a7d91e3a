#include "device.h"

using namespace colour;

// The outline of a mouse seen from above, 100 wide and 180 long, its middle at x = 0.
static QPainterPath outline(qreal front, qreal waist, qreal thumb, qreal length)
{
    const qreal f = 50 * front, w = 50 * waist;
    QPainterPath path;
    path.moveTo(0, 0);
    path.cubicTo(f * 0.7, 0, f, 6, f, 34);
    path.cubicTo(f, 58, w, 58, w, 82);
    path.cubicTo(w, 104, 50, 106, 50, 126);
    path.cubicTo(50, 160, 26, length, 0, length);
    path.cubicTo(-26, length, -50 - thumb, 160, -50 - thumb, 126);
    path.cubicTo(-50 - thumb, 104, -w - thumb * 0.2, 104, -w, 82);
    path.cubicTo(-w, 58, -f, 58, -f, 34);
    path.cubicTo(-f, 6, -f * 0.7, 0, 0, 0);
    path.closeSubpath();
    return path;
}

static void paint_wheel(QPainter &p, const device &product)
{
    const QRectF slot(-7, 18, 14, 40), wheel(-4.5, 22, 9, 32);
    p.fillPath(rounded(slot, 7), grey(6));
    paint_edge(p, slot, 7, shade(0.9), light(0.25), 0.8);
    if (product.lit)
        for (const qreal side : {-5.2, 4.0})
            paint_light(p, rounded(QRectF(side, 25, 1.4, 26), 0.7), product.light, 5);
    QLinearGradient tread(wheel.topLeft(), wheel.bottomLeft());
    tread.setColorAt(0, grey(18));
    tread.setColorAt(0.4, grey(104));
    tread.setColorAt(1, grey(14));
    p.fillPath(rounded(wheel, 3), tread);
    for (qreal y = wheel.top() + 3; y < wheel.bottom() - 1; y += 3.4)
        p.fillRect(QRectF(wheel.left() + 0.5, y, wheel.width() - 1, 1.2), shade(0.6));
}

static void paint_side_buttons(QPainter &p, const device &product, qreal waist, int rows)
{
    const QColor face = mix(product.shell, Qt::black, 0.35);
    const qreal x = -50 * waist;
    for (int row = 0; row < rows; ++row) {
        const qreal step = 42.0 / rows, y = 68 + row * step;
        const QRectF key(x - 2.5 - row * 0.6, y, 7, step - 2.5);
        p.fillPath(rounded(key, 2.5), down_gradient(key, mix(face, Qt::white, 0.35), face));
        paint_edge(p, key, 2.5, light(0.35), shade(0.5), 0.7);
    }
}

void paint_mouse(QPainter &p, device &product)
{
    const qreal front = product.between(0.90, 1.0), waist = product.between(0.86, 0.95);
    const qreal thumb = product.has("right") ? product.between(7, 12) : 0;
    const qreal length = product.between(168, 186), seam = product.between(80, 94);
    p.save();
    p.translate(55 + thumb / 2, 2);
    const QPainterPath body = outline(front, waist, thumb, length);
    paint_side_buttons(p, product, waist, product.has("many") ? 4 : 2);
    paint_body(p, body, product);

    p.save();
    p.setClipPath(body, Qt::IntersectClip);
    QPainterPath buttons; // the two main buttons lie a little higher than the palm
    buttons.moveTo(-70, -5);
    buttons.lineTo(70, -5);
    buttons.lineTo(70, seam - 26);
    buttons.quadTo(24, seam + 4, 0, seam);
    buttons.quadTo(-24, seam + 4, -70, seam - 26);
    buttons.closeSubpath();
    p.fillPath(buttons, down_gradient(buttons.boundingRect(), light(0.02), light(0.13)));
    p.strokePath(buttons, QPen(shade(0.8), 1.5));
    p.strokePath(buttons.translated(0, 1.3), QPen(light(0.16), 0.7));
    p.fillRect(QRectF(-0.8, 0, 1.6, seam), shade(0.8));
    p.fillRect(QRectF(0.8, 0, 0.6, seam), light(0.16));
    if (product.has("shell")) // holes save weight
        for (int row = 0; row < 7; ++row)
            for (int column = -3; column <= 3; ++column) {
                const QPointF centre(column * 11 + (row % 2) * 5.5, 102 + row * 9.6);
                QPolygonF hole;
                for (int corner = 0; corner < 6; ++corner)
                    hole << centre
                            + QPointF(4.1 * std::sin(corner * M_PI / 3), 4.1 * std::cos(corner * M_PI / 3));
                QPainterPath edge;
                edge.addPolygon(hole);
                edge.closeSubpath();
                p.fillPath(edge, product.lit ? mix(grey(8), product.light, 0.10) : grey(10));
                p.strokePath(edge, QPen(light(0.10), 0.6));
            }
    p.restore();

    paint_wheel(p, product);
    for (int i = 0; i < (product.has("plain") ? 1 : 2); ++i) {
        const QRectF key(-4, 62 + i * 10, 8, 7.5);
        p.fillPath(rounded(key, 2.5), down_gradient(key, grey(70), grey(24)));
        paint_edge(p, key, 2.5, light(0.3), shade(0.4), 0.7);
    }
    if (product.has("strips"))
        for (const int side : {-1, 1}) {
            QPainterPath strip;
            const qreal wide = side < 0 ? 41 + thumb * 0.8 : 41;
            strip.moveTo(side * (50 * waist - 8), 92);
            strip.cubicTo(side * wide, 108, side * (wide + 2), 140, side * 20, length - 9);
            paint_light_line(p, strip, product, 2.2);
        }
    if (product.has("ring")) {
        QPainterPath ring;
        ring.moveTo(-30, length - 22);
        ring.quadTo(0, length + 4, 30, length - 22);
        paint_light_line(p, ring, product, 2.4);
    }
    if (!product.has("shell"))
        paint_emblem(p, {0, 128}, 19, product);
    p.restore();
}
