#include "look.h"

using namespace colour;

// flag <normal|over> <pattern> <colours>
static void flag(canvas &c)
{
    const QString pattern = c.word(1);
    QVector<QColor> tones;
    for (const QString &tone : c.words.mid(2))
        tones << QColor(tone);
    const qreal w = c.area.width(), h = c.area.height();
    QPainterPath cloth = rounded(c.area, 1.5);
    c.p.setClipPath(cloth);
    if (pattern == "level" || pattern == "upright") {
        const qreal part = (pattern == "level" ? h : w) / tones.size();
        for (int i = 0; i < tones.size(); ++i)
            c.p.fillRect(
                pattern == "level" ? QRectF(0, i * part, w, part + 1) : QRectF(i * part, 0, part + 1, h),
                tones[i]);
    } else {
        c.p.fillRect(c.area, tones[0]);
    }
    if (pattern == "cross") {
        c.p.fillRect(QRectF(5, 0, 3, h), tones[1]);
        c.p.fillRect(QRectF(0, 5, w, 3), tones[1]);
    } else if (pattern == "disc" || pattern == "halves") {
        QPainterPath disc, lower;
        disc.addEllipse(c.area.center(), 3.8, 3.8);
        lower.addRect(QRectF(0, h / 2, w, h));
        c.p.fillPath(disc, tones[1]);
        if (tones.size() > 2)
            c.p.fillPath(disc & lower, tones[2]);
    } else if (pattern == "star" || pattern == "canton") {
        const bool canton = pattern == "canton";
        if (canton)
            c.p.fillRect(QRectF(0, 0, w / 2, h / 2), tones[1]);
        const QPointF centre = canton       ? QPointF(w / 4, h / 4)
            : tones[1] == QColor("#ffff00") ? c.area.center()
                                            : QPointF(5, 4.6);
        const qreal outer = canton ? 2.6 : 3.8;
        QPolygonF star;
        for (int i = 0; i < 10; ++i) {
            const qreal radius = i % 2 ? outer * (canton ? 0.75 : 0.4) : outer, angle = i * M_PI / 5;
            star << centre + QPointF(radius * std::sin(angle), -radius * std::cos(angle));
        }
        QPainterPath path;
        path.addPolygon(star);
        c.p.fillPath(path, tones.last());
    } else if (pattern == "union") {
        for (int i = 1; i < 3; ++i) {
            c.p.setPen(QPen(tones[i], i == 1 ? 3 : 1));
            c.p.drawLine(QPointF(0, 0), QPointF(w, h));
            c.p.drawLine(QPointF(w, 0), QPointF(0, h));
        }
        c.p.setPen(Qt::NoPen);
        for (int i = 1; i < 3; ++i) {
            const qreal width = i == 1 ? 5 : 3;
            c.p.fillRect(QRectF((w - width) / 2, 0, width, h), tones[i]);
            c.p.fillRect(QRectF(0, (h - width) / 2, w, width), tones[i]);
        }
    }
    c.p.setClipping(false);
    c.p.fillPath(cloth,
        c.state() == button_state::over ? down_gradient(c.area, light(0.22), light(0))
                                        : down_gradient(c.area, shade(0.10), shade(0.32)));
    paint_edge(c.p, c.area, 1.5, shade(0.45), shade(0.55));
}

void add_flag_looks(look_list &looks)
{
    looks["flag"] = flag;
}
