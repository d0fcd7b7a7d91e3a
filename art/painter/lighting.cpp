#include "look.h"

using namespace colour;

static QConicalGradient rainbow(const QPointF &centre)
{
    QConicalGradient hues(centre, 90);
    for (int i = 0; i <= 12; ++i)
        hues.setColorAt(i / 12.0, QColor::fromHsvF(i % 12 / 12.0, 1, 1));
    return hues;
}

// A ring to pick a colour from, clear outside and in the middle: colour_wheel <inner radius> [edge]
static void colour_wheel(canvas &c)
{
    const QPointF centre = c.area.center();
    const qreal outer = c.area.width() / 2 - 3, inner = c.number(0) + 2;
    QPainterPath ring;
    ring.addEllipse(centre, outer, outer);
    ring.addEllipse(centre, inner, inner);
    c.p.fillPath(ring, rainbow(centre));
    QRadialGradient paler(centre, outer);
    paler.setColorAt(inner / outer, light(0.55));
    paler.setColorAt(0.9, light(0));
    c.p.fillPath(ring, paler);
    for (const qreal radius : {outer, inner}) {
        QPainterPath edge;
        edge.addEllipse(centre, radius, radius);
        c.p.strokePath(edge, QPen(c.says("edge") ? grey(90) : grey(40), 1.5));
    }
}

static void wheel_cursor(canvas &c)
{
    QPainterPath ring;
    ring.addEllipse(c.area.center(), 6, 6);
    c.p.strokePath(ring, QPen(shade(0.8), 4));
    c.p.strokePath(ring, QPen(Qt::white, 2));
}

// The frame around one colour.
static void colour_box(canvas &c)
{
    const bool over = c.state() != button_state::normal;
    paint_edge(c.p, c.area, 3, over ? accent : grey(16), over ? accent : grey(70), over ? 2 : 1);
}

static void no_colour(canvas &c)
{
    c.p.fillPath(rounded(c.area.adjusted(1, 1, -1, -1), 2), grey(18));
    paint_edge(c.p, c.area, 3, grey(70), grey(60));
    c.glyph("close", c.area.adjusted(3, 3, -3, -3), danger, danger, 1.6);
}

// Marks a stop below a gradient.
static void gradient_grip(canvas &c)
{
    QPainterPath grip;
    grip.addPolygon(QPolygonF({{5, 0.5}, {9.5, 5}, {9.5, 14.5}, {0.5, 14.5}, {0.5, 5}}));
    grip.closeSubpath();
    const bool active = c.state() == button_state::down;
    c.p.fillPath(grip,
        down_gradient(
            c.area, active ? mix(accent, Qt::white, 0.3) : grey(170), active ? accent_deep : grey(84)));
    c.p.strokePath(grip, QPen(grey(10), 1));
}

// The picture of a button for a preset; its text stands below: preset <glyph> <state>
static void preset(canvas &c)
{
    const button_state state = c.state(1);
    const QRectF tile = c.area.adjusted(1, 1, -1, -1);
    c.paint(state == button_state::down   ? "button down"
            : state == button_state::over ? "button over"
                                          : "button normal",
        tile);
    if (state == button_state::down) {
        paint_edge(c.p, tile, 3, accent, accent_deep);
        QRadialGradient shine(tile.center().x(), 24, 42);
        shine.setColorAt(0, with_alpha(accent, 0.25));
        shine.setColorAt(1, with_alpha(accent, 0));
        c.p.fillRect(tile, shine);
    }
    const QColor line = state == button_state::over ? grey(232)
        : state == button_state::down               ? grey(240)
                                                    : grey(150);
    c.glyph(c.word(0), QRectF(c.area.center().x() - 14, 11, 28, 28), line, accent, 1.7);
}

// What an effect looks like, on a small dark screen: effect <glyph>
static void effect(canvas &c)
{
    const QRectF screen = c.area.adjusted(1, 1, -1, -1);
    c.p.fillPath(rounded(screen, 4), down_gradient(screen, grey(14), grey(30)));
    QRadialGradient shine(screen.center().x(), screen.bottom(), screen.width() * 0.55);
    shine.setColorAt(0, with_alpha(accent, 0.42));
    shine.setColorAt(1, with_alpha(accent, 0));
    c.p.fillPath(rounded(screen, 4), shine);
    paint_edge(c.p, screen, 4, grey(64), grey(86));
    const QRectF place(screen.center() - QPointF(13, 13), QSizeF(26, 26));
    paint_soft(c.p, place, 5, [&](QPainter &p) {
        canvas glow{p, c.area, c.words, c.book};
        glow.glyph(c.word(0), place, with_alpha(accent, 0.25), with_alpha(accent, 0.8), 3);
    });
    c.glyph(c.word(0), place, grey(228), accent, 1.6);
}

// From calm to lively.
static void level_gradient(canvas &c)
{
    QLinearGradient level(c.area.topLeft(), c.area.topRight());
    level.setColorAt(0, QColor(38, 92, 214));
    level.setColorAt(0.35, QColor(72, 214, 232));
    level.setColorAt(0.65, QColor(240, 92, 200));
    level.setColorAt(1, QColor(255, 176, 64));
    c.p.fillPath(rounded(c.area, 2), level);
    c.p.fillPath(rounded(c.area, 2), down_gradient(c.area, light(0.3), shade(0.25)));
}

// The background of a key: keycap [thumb]; keys for the thumb lie slanted, with a light below them.
static void keycap(canvas &c)
{
    if (c.says("thumb")) {
        c.p.translate(c.area.center());
        c.p.rotate(-9);
        c.p.translate(-c.area.center());
        paint_light(c.p, rounded(QRectF(14, c.area.bottom() - 6, c.area.width() - 28, 2), 1), accent, 5);
    }
    const QRectF cap = c.area.adjusted(4, 3, -4, -4), top = cap.adjusted(7, 4, -7, -11);
    paint_soft(c.p, cap, 5, [&](QPainter &p) { p.fillPath(rounded(cap.translated(0, 2), 8), shade(0.9)); });
    c.p.fillPath(rounded(cap, 8), down_gradient(cap, grey(62), grey(17)));
    paint_edge(c.p, cap, 8, light(0.22), shade(0.6));
    c.p.fillPath(rounded(top, 6), down_gradient(top, grey(36), grey(54)));
    paint_edge(c.p, top, 6, light(0.10), light(0.20));
}

// A knob with its name: dial <text>
static void dial(canvas &c)
{
    const QPointF centre = c.area.center();
    const qreal radius = c.area.height() / 2 - 7;
    QPainterPath ring, knob;
    ring.addEllipse(centre, radius + 3, radius + 3);
    knob.addEllipse(centre, radius, radius);
    paint_soft(c.p, ring.boundingRect(), 6,
        [&](QPainter &p) { p.strokePath(ring, QPen(with_alpha(accent, 0.8), 3)); });
    c.p.strokePath(ring, QPen(accent, 1.5));
    QConicalGradient metal(centre, 30);
    for (int i = 0; i <= 8; ++i)
        metal.setColorAt(i / 8.0, grey(i % 2 ? 34 : 104));
    c.p.fillPath(knob, metal);
    c.p.strokePath(knob, QPen(light(0.25), 1));
    QPainterPath text = lettering(c.word(0), {}, 12, 80, 0.5);
    text.translate(centre - text.boundingRect().center());
    c.p.fillPath(text, grey(238));
}

void add_lighting_looks(look_list &looks)
{
    looks.insert({{"colour_wheel", colour_wheel}, {"wheel_cursor", wheel_cursor}, {"colour_box", colour_box},
        {"no_colour", no_colour}, {"gradient_grip", gradient_grip}, {"preset", preset}, {"effect", effect},
        {"level_gradient", level_gradient}, {"keycap", keycap}, {"dial", dial}});
}
