#include "device.h"

using namespace colour;

static void paint_cup(QPainter &p, device &product, qreal tilt, bool left)
{
    p.save();
    p.translate(left ? 34 : 166, 130);
    p.rotate(left ? tilt : -tilt);
    const QRectF cushion(left ? -2 : -22, -40, 24, 80), cup(left ? -24 : 2, -36, 22, 72);
    const QPainterPath pad = rounded(cushion, 11);
    p.fillPath(pad, down_gradient(cushion, grey(44), grey(14)));
    p.strokePath(pad, QPen(light(0.10), 1));
    for (qreal y = -26; y <= 26; y += 13)
        p.fillRect(QRectF(cushion.x() + 5, y, 14, 0.8), shade(0.35));
    paint_body(p, rounded(cup, 10), product);
    QPainterPath ring;
    ring.addRoundedRect(cup.adjusted(5.5, 12, -5.5, -12), 6, 6);
    paint_light_line(p, ring, product, 2);
    p.restore();
}

void paint_headset(QPainter &p, device &product)
{
    const qreal tilt = product.between(3, 9), crown = product.between(2, 12);
    QPainterPath band;
    band.moveTo(26, 104);
    band.cubicTo(18, 34 + crown, 58, 8 + crown, 100, 8 + crown);
    band.cubicTo(142, 8 + crown, 182, 34 + crown, 174, 104);
    p.strokePath(band, QPen(shade(0.9), 17, Qt::SolidLine, Qt::FlatCap));
    QLinearGradient metal(0, 0, 200, 0);
    metal.setColorAt(0, mix(product.shell, Qt::black, 0.3));
    metal.setColorAt(0.35, mix(product.shell, Qt::white, 0.42));
    metal.setColorAt(1, mix(product.shell, Qt::black, 0.45));
    p.strokePath(band, QPen(metal, 15, Qt::SolidLine, Qt::FlatCap));
    p.strokePath(band.translated(0, -5.5), QPen(light(0.20), 1));

    QPainterPath cushion; // what lies on the head
    cushion.moveTo(50, 40 + crown);
    cushion.cubicTo(70, 23 + crown, 130, 23 + crown, 150, 40 + crown);
    p.strokePath(cushion, QPen(grey(24), 10, Qt::SolidLine, Qt::RoundCap));
    p.strokePath(cushion.translated(0, -3), QPen(light(0.10), 1));

    if (!product.has("no_arm")) {
        QPainterPath arm;
        arm.moveTo(20, 156);
        arm.cubicTo(22, 196, 44, 202, 74, 196);
        p.strokePath(arm, QPen(shade(0.8), 5.5, Qt::SolidLine, Qt::RoundCap));
        p.strokePath(arm, QPen(grey(72), 3.4, Qt::SolidLine, Qt::RoundCap));
        const QRectF capsule(70, 190, 22, 11);
        p.fillPath(rounded(capsule, 5.5), down_gradient(capsule, grey(88), grey(22)));
        paint_edge(p, capsule, 5.5, light(0.3), shade(0.5), 0.8);
        QPainterPath lamp;
        lamp.addEllipse(QPointF(87, 195.5), 1.6, 1.6);
        if (product.lit)
            paint_light(p, lamp, product.light, 4);
    }
    paint_cup(p, product, tilt, true);
    paint_cup(p, product, tilt, false);
}
