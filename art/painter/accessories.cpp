#include "device.h"

using namespace colour;

void paint_pad(QPainter &p, device &product)
{
    const QSizeF size = size_of(product);
    const QRectF mat(6, 6, size.width() - 12, size.height() - 12);
    const QPainterPath edge = rounded(mat, 14);
    p.fillPath(edge, down_gradient(mat, grey(38), grey(16)));
    for (qreal x = mat.x() - mat.height(); x < mat.right(); x += 7) { // woven cloth
        p.save();
        p.setClipPath(edge, Qt::IntersectClip);
        p.setPen(QPen(light(0.022), 2));
        p.drawLine(QPointF(x, mat.bottom()), QPointF(x + mat.height(), mat.top()));
        p.setPen(Qt::NoPen);
        p.restore();
    }
    paint_light_line(p, edge, product, 3);
    const QRectF box(mat.center().x() - 26, 1, 52, 15);
    paint_body(p, rounded(box, 5), product);
    paint_emblem(p, {mat.right() - 34, mat.bottom() - 30}, 22, product);
}

void paint_dock(QPainter &p, device &product)
{
    QPainterPath foot, ring, seat;
    foot.addEllipse(QPointF(75, 84), 62, 56);
    ring.addEllipse(QPointF(75, 84), 55, 49);
    seat.addEllipse(QPointF(75, 76), 40, 34);
    paint_body(p, foot, product);
    paint_light_line(p, ring, product, 3);
    paint_body(p, seat, product, 0.8);
    for (const qreal x : {-9.0, -3.0, 3.0, 9.0}) // contacts
        p.fillPath(rounded(QRectF(75 + x - 1.5, 56, 3, 7), 1.5), QColor(214, 178, 96));
    paint_emblem(p, {75, 86}, 17, product);
}

void paint_microphone(QPainter &p, device &product)
{
    QPainterPath foot;
    foot.addEllipse(QPointF(60, 200), 44, 14);
    paint_body(p, foot, product);
    const QRectF stem(55, 140, 10, 58);
    QLinearGradient metal(stem.topLeft(), stem.topRight());
    metal.setColorAt(0, grey(30));
    metal.setColorAt(0.4, grey(140));
    metal.setColorAt(1, grey(24));
    p.fillRect(stem, metal);
    const QRectF head(26, 8, 68, 142), grill(26, 8, 68, 88);
    paint_body(p, rounded(head, 32), product);
    p.save();
    p.setClipPath(rounded(head.adjusted(2, 2, -2, -2), 30), Qt::IntersectClip);
    for (int row = 0; row < 16; ++row)
        for (int column = 0; column < 13; ++column) {
            const QPointF at(grill.x() + 3 + column * 5.4 + (row % 2) * 2.7, grill.y() + 5 + row * 5.2);
            QPainterPath hole;
            hole.addEllipse(at, 1.7, 1.7);
            p.fillPath(hole, shade(0.75));
        }
    p.restore();
    QPainterPath band;
    band.moveTo(28, 100);
    band.quadTo(60, 106, 92, 100);
    paint_light_line(p, band, product, 3);
    paint_emblem(p, {60, 124}, 15, product);
}

void paint_dongle(QPainter &p, device &product)
{
    const QRectF plug(18, 4, 24, 34), body(10, 36, 40, 104);
    QLinearGradient metal(plug.topLeft(), plug.topRight());
    metal.setColorAt(0, grey(90));
    metal.setColorAt(0.35, grey(216));
    metal.setColorAt(1, grey(80));
    p.fillPath(rounded(plug, 2), metal);
    for (const qreal x : {23.0, 32.0})
        p.fillRect(QRectF(x, 12, 5, 6), grey(34));
    paint_body(p, rounded(body, 11), product);
    QPainterPath lamp;
    lamp.moveTo(23, 54);
    lamp.lineTo(37, 54);
    paint_light_line(p, lamp, product, 2.4);
    paint_emblem(p, {30, 104}, 18, product);
}
