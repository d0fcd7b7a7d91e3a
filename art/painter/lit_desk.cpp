// Three devices that share one light, unlit, and for each of their LEDs a mask of where its light falls.

#include "device.h"
#include "look.h"

using namespace colour;

namespace
{
struct desk_device {
    const char *alias;
    QTransform place;
    QMap<int, QPointF> leds; // by the numbers of their masks, in the device's own drawing
};

const QMap<QString, desk_device> desk = {
    {"keyboard",
        {"VAMBO_ORVA", QTransform::fromTranslate(150, 232).rotate(4).shear(-0.1, 0).scale(1.25, 1.08),
            {{1, {37, 80}}, {2, {110, 80}}, {3, {183, 80}}, {4, {257, 80}}, {5, {330, 80}}, {6, {403, 80}}}}},
    {"headset", {"TOBU_ORVA", QTransform::fromTranslate(752, 88).scale(1.1, 1.1), {{1, {100, 130}}}}},
    {"mouse",
        {"VASK_ORVA", QTransform::fromTranslate(858, 362).rotate(-18).scale(0.82, 0.82),
            {{1, {60, 40}}, {10, {20, 94}}, {2, {14, 116}}, {3, {16, 140}}, {4, {34, 166}}, {5, {60, 130}},
                {11, {98, 104}}, {9, {90, 158}}}}},
};

void paint_on_desk(QPainter &p, const canvas &c, const desk_device &shown, bool is_lit)
{
    device product(shown.alias, c.book.devices[shown.alias]);
    product.lit = is_lit;
    product.light = product.second_light = Qt::white;
    p.save();
    p.setTransform(shown.place, true);
    paint_device(p, product);
    p.restore();
}

QImage photograph(const canvas &c, const desk_device &shown, bool is_lit)
{
    QImage picture(c.area.size().toSize(), QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::black);
    QPainter p(&picture);
    p.setRenderHint(QPainter::Antialiasing);
    paint_on_desk(p, c, shown, is_lit);
    return picture;
}

// How much of the light at a point comes from one LED.
qreal share_of(int led, const desk_device &shown, const QPointF &point)
{
    const auto strength = [&](const QPointF &at) {
        return std::pow(QPointF::dotProduct(point - at, point - at) + 1, -2);
    };
    qreal all = 0;
    for (const QPointF &at : shown.leds)
        all += strength(at);
    const qreal share = strength(shown.leds[led]) / all;
    return share < 0.03 ? 0 : share;
}

void orva_products(canvas &c)
{
    QRadialGradient floor(570, 340, 520);
    floor.setColorAt(0, QColor(22, 29, 38));
    floor.setColorAt(0.85, Qt::black);
    c.p.fillRect(c.area, floor);
    for (const desk_device &shown : desk)
        paint_on_desk(c.p, c, shown, false);
}

// What the lit device has more than the dark one, and a glow around it: orva_mask <device> <led>
void orva_mask(canvas &c)
{
    const desk_device &shown = *desk.find(c.word(0));
    const QImage lit = photograph(c, shown, true), dark = photograph(c, shown, false);
    const QTransform to_drawing = shown.place.inverted();
    const QRect area = shown.place.mapRect(QRect(-20, -20, 480, 250)) & lit.rect();
    QImage mask(lit.size(), lit.format());
    mask.fill(Qt::transparent);
    for (int y = area.top(); y <= area.bottom(); ++y)
        for (int x = area.left(); x <= area.right(); ++x)
            if (const int gain = qGray(lit.pixel(x, y)) - qGray(dark.pixel(x, y)); gain > 0) {
                const qreal share = share_of(int(c.number(1)), shown, to_drawing.map(QPointF(x, y)));
                mask.setPixel(x, y, qRgba(0, 0, 0, int(qMin(gain * 1.25, 255.0) * share)));
            }
    struct glow {
        qreal reach;
        int strength;
    };
    for (const glow one : {glow{70, 6}, {26, 1}, {6, 1}}) // the widest is the light on the desk
        paint_soft(c.p, area, one.reach, [&](QPainter &soft) {
            soft.setOpacity(0.55);
            for (int layer = 0; layer < one.strength; ++layer)
                soft.drawImage(0, 0, mask);
        });
    c.p.drawImage(0, 0, mask);
}
} // namespace

void add_lit_desk_looks(look_list &looks)
{
    looks.insert({{"orva_products", orva_products}, {"orva_mask", orva_mask}});
}
