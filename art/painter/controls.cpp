#include "look.h"

using namespace colour;

// The whole of which the area is one of nine pieces: it goes on beyond the sides that the piece does not
// have.
static QRectF whole(const QRectF &piece, const QString &place)
{
    return piece.adjusted(place.contains("left") ? 0 : -99, place.contains("top") ? 0 : -99,
        place.contains("right") ? 0 : 99, place.contains("bottom") ? 0 : 99);
}

// The edge that lies over a panel: a dark rim and a hair of light inside, brightest at the top.
static void frame(canvas &c)
{
    const QRectF panel = whole(c.area, c.word(0));
    const qreal top = 0.17, side = 0.075, bottom = 0.05;
    QLinearGradient light(0, 1, 0, c.area.height());
    light.setColorAt(0, colour::light(c.word(0).contains("top") ? top : side));
    light.setColorAt(0.8, colour::light(c.word(0) == "top" ? top : side));
    light.setColorAt(1,
        colour::light(c.word(0).contains("bottom") ? bottom
                : c.word(0) == "top"               ? top
                                                   : side));
    c.p.setBrush(Qt::NoBrush);
    c.p.setPen(QPen(shade(0.85), 1));
    c.p.drawRoundedRect(panel.adjusted(0.5, 0.5, -0.5, -0.5), 7.5, 7.5);
    c.p.setPen(QPen(light, 1));
    c.p.drawRoundedRect(panel.adjusted(1.5, 1.5, -1.5, -1.5), 6.5, 6.5);
}

// The rim of a bubble that paints its own dark body five pixels inside: a line around the body and a
// soft shadow outside. An arrow piece interrupts the line with a triangle.
static void paint_rim(QPainter &p, const QPainterPath &body)
{
    paint_soft(p, body.boundingRect(), 4, [&](QPainter &soft) { soft.fillPath(body, shade(0.8)); });
    p.setCompositionMode(QPainter::CompositionMode_Clear);
    p.fillPath(body, Qt::black);
    p.setCompositionMode(QPainter::CompositionMode_SourceOver);
    p.strokePath(body, QPen(grey(96), 1));
}

static void callout(canvas &c)
{
    QPainterPath body;
    body.addRect(whole(c.area, c.word(0)).adjusted(4.5, 4.5, -4.5, -4.5));
    paint_rim(c.p, body);
}

static void callout_arrow(canvas &c)
{
    const qreal w = c.area.width(), h = c.area.height();
    QPainterPath body;
    if (c.says("up"))
        body.addPolygon(QPolygonF({{-99, h - 6.5}, {0, h - 6.5}, {w / 2, h - 19.5}, {w, h - 6.5},
            {w + 99, h - 6.5}, {w + 99, h + 99}, {-99, h + 99}}));
    else if (c.says("left"))
        body.addPolygon(QPolygonF({{w + 4.5, -99}, {w + 4.5, 0}, {2.5, h / 2}, {w + 4.5, h},
            {w + 4.5, h + 99}, {w + 99, h + 99}, {w + 99, -99}}));
    else
        body.addPolygon(QPolygonF(
            {{-99, 6.5}, {0, 6.5}, {w / 2, 20.5}, {w, 6.5}, {w + 99, 6.5}, {w + 99, -99}, {-99, -99}}));
    body.closeSubpath();
    paint_rim(c.p, body);
    if (c.says("filled")) // the window paints no arrow below itself
        c.p.fillPath(body, QColor(14, 14, 14, 235));
}

struct tones {
    QColor rim, inside;
};

static tones tones_of(button_state state)
{
    switch (state) {
    case button_state::over:
        return {grey(150), grey(34)};
    case button_state::down:
        return {accent_deep, grey(16)};
    case button_state::off:
        return {grey(46), grey(20)};
    default:
        return {grey(88), grey(16)};
    }
}

static void check_box(canvas &c)
{
    const tones tone = tones_of(c.state());
    const qreal side = c.number(1, 15);
    const QRectF box(qRound((c.area.width() - side) / 2), qRound((c.area.height() - side) / 2), side, side);
    c.p.fillPath(rounded(box, 3), down_gradient(box, grey(8), tone.inside));
    paint_edge(c.p, box, 3, tone.rim, mix(tone.rim, Qt::black, 0.25));
    if (c.state() != button_state::down)
        return;
    QPainterPath tick;
    tick.moveTo(box.topLeft() + QPointF(0.24, 0.52) * side);
    tick.lineTo(box.topLeft() + QPointF(0.43, 0.72) * side);
    tick.lineTo(box.topLeft() + QPointF(0.78, 0.28) * side);
    paint_soft(c.p, box, 4, [&](QPainter &p) { p.strokePath(tick, QPen(with_alpha(accent, 0.8), 3)); });
    c.p.strokePath(tick, QPen(accent, 2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
}

static void radio(canvas &c)
{
    const tones tone = tones_of(c.state());
    const QRectF ring(c.area.center() - QPointF(7.5, 7.5), QSizeF(15, 15));
    c.p.fillPath(rounded(ring, 7.5), down_gradient(ring, grey(8), tone.inside));
    paint_edge(c.p, ring, 7.5, tone.rim, mix(tone.rim, Qt::black, 0.25));
    if (c.state() != button_state::down)
        return;
    QPainterPath dot;
    dot.addEllipse(ring.center(), 3, 3);
    paint_light(c.p, dot, accent, 4, 0.8);
}

// A sunk field to type in.
static void field(canvas &c)
{
    const bool off = c.state() == button_state::off;
    c.p.fillPath(
        rounded(c.area, 2), down_gradient(c.area, off ? grey(18) : grey(4), off ? grey(22) : grey(16)));
    paint_edge(c.p, c.area, 2, off ? grey(34) : grey(30), off ? grey(34) : grey(70));
}

// A raised surface with a light upper edge, in three states.
static void paint_surface(QPainter &p, const QRectF &area, qreal radius, button_state state)
{
    const bool down = state == button_state::down, over = state == button_state::over,
               off = state == button_state::off;
    p.fillPath(rounded(area, radius),
        off        ? down_gradient(area, grey(24), grey(20))
            : down ? down_gradient(area, grey(14), grey(30))
            : over ? down_gradient(area, grey(72), grey(42))
                   : down_gradient(area, grey(52), grey(28)));
    paint_edge(p, area, radius, grey(6), grey(2));
    if (!off)
        paint_edge(p, area.adjusted(1, 1, -1, -1), radius - 1,
            light(down     ? 0.03
                    : over ? 0.26
                           : 0.17),
            light(down ? 0.12 : 0.03));
}

// button <state> [left|middle|right|whole] [accent]: buttons that are stretched come in three pieces.
static void button(canvas &c)
{
    const QRectF shape = c.says("middle") ? c.area.adjusted(-99, 0, 99, 0)
        : c.says("left")                  ? c.area.adjusted(0, 0, 99, 0)
        : c.says("right")                 ? c.area.adjusted(-99, 0, 0, 0)
                                          : c.area;
    if (c.says("hollow")) {
        paint_edge(c.p, shape, 3, grey(46), grey(52));
        return;
    }
    paint_surface(c.p, shape, 3, c.state());
    if (c.says("accent"))
        paint_edge(c.p, shape, 3, accent, accent_deep);
}

// A button of its own with a glyph: tile <state> <glyph> [size of the glyph]
static void tile(canvas &c)
{
    const button_state state = c.state();
    paint_surface(c.p, c.area, 4, state);
    const qreal side = c.number(2, qMin(c.area.width(), c.area.height()) * 0.7);
    const QRectF place(c.area.center() - QPointF(side, side) / 2, QSizeF(side, side));
    const QColor line = state == button_state::down ? accent : state == button_state::over ? grey(240) : text;
    c.glyph(c.word(1), place, line, accent);
}

// A sliding switch: on shines in the accent.
static void toggle(canvas &c)
{
    const button_state state = c.state();
    const QRectF track = c.area.adjusted(0.5, 0.5, -0.5, -0.5);
    const qreal radius = track.height() / 2;
    const bool on = state == button_state::down;
    c.p.fillPath(rounded(track, radius),
        on ? down_gradient(track, accent_deep.darker(130), accent_deep)
           : down_gradient(track, grey(8), grey(26)));
    paint_edge(c.p, track, radius, on ? accent_deep : grey(30), on ? accent : grey(80));
    const QRectF knob(on ? track.right() - 2 * radius + 2 : track.left() + 2, track.top() + 2, 2 * radius - 4,
        2 * radius - 4);
    paint_soft(c.p, knob, 3, [&](QPainter &p) { p.fillPath(rounded(knob, radius), shade(0.7)); });
    const QColor top = c.says("disable") ? grey(60) : on ? grey(255) : grey(150);
    c.p.fillPath(rounded(knob, radius - 2), down_gradient(knob, top, mix(top, Qt::black, 0.3)));
}

// The handle of a slider: a small metal grip with a line of light.
static void handle(canvas &c)
{
    const qreal w = c.number(0, 11), h = c.number(1, 21);
    const QRectF grip(c.area.center() - QPointF(w, h) / 2, QSizeF(w, h));
    const qreal radius = qMin(w, h) / (w == h ? 2 : 3);
    paint_soft(c.p, grip.translated(0, 2), 5,
        [&](QPainter &p) { p.fillPath(rounded(grip.translated(0, 2), radius), shade(0.9)); });
    c.p.fillPath(rounded(grip, radius), down_gradient(grip, grey(122), grey(46)));
    paint_edge(c.p, grip, radius, grey(190), grey(58));
    QPainterPath line;
    if (w == h)
        line.addEllipse(grip.center(), 2, 2);
    else
        line.addRoundedRect(QRectF(grip.center().x() - 1, grip.top() + 5, 2, h - 10), 1, 1);
    paint_light(c.p, line, accent, 3);
}

// The strip behind a caption: an accent mark at the left, fading out to the right.
static void strip(canvas &c)
{
    QLinearGradient fade(c.area.topLeft(), c.area.topRight());
    fade.setColorAt(0, light(0.10));
    fade.setColorAt(0.7, light(0.045));
    fade.setColorAt(1, light(0));
    c.p.fillRect(c.area, fade);
    c.p.fillRect(QRectF(0, 0, 2, c.area.height()), down_gradient(c.area, accent, accent_deep));
}

// Hairlines: a dark and a light one beside each other.
static void divider(canvas &c)
{
    const bool upright = c.area.height() > c.area.width();
    const QPointF end = upright ? c.area.bottomLeft() : c.area.topRight();
    const qreal thickness = upright ? c.area.width() : c.area.height();
    for (const bool second : {false, true}) {
        QLinearGradient line(c.area.topLeft(), end);
        const QColor tone = second || thickness < 2 ? light(0.13) : shade(0.9);
        line.setColorAt(0, with_alpha(tone, c.says("even") ? tone.alphaF() : 0));
        line.setColorAt(0.12, tone);
        line.setColorAt(0.88, tone);
        line.setColorAt(1, with_alpha(tone, c.says("even") ? tone.alphaF() : 0));
        const qreal at = second ? 1 : 0;
        const qreal middle = std::floor((thickness - 2) / 2) + at;
        if (thickness >= 2 || !second)
            c.p.fillRect(upright ? QRectF(qMax(0.0, middle), 0, 1, c.area.height())
                                 : QRectF(0, qMax(0.0, middle), c.area.width(), 1),
                line);
    }
}

// fill <colour> [second colour at the bottom] [rounded radius]
static void fill(canvas &c)
{
    const QColor top(c.word(0)), bottom(c.words.size() > 1 ? c.word(1) : c.word(0));
    c.p.fillPath(rounded(c.area, c.number(2)), down_gradient(c.area, top, bottom));
}

// A level of light over a row that is switched on: glow <left|middle|right|line> [quiet]
static void glow_box(canvas &c)
{
    const QColor tone = c.says("quiet") ? grey(150) : accent;
    if (c.says("line")) {
        QLinearGradient line(c.area.topLeft(), c.area.topRight());
        line.setColorAt(0, with_alpha(tone, 0));
        line.setColorAt(0.5, mix(tone, Qt::white, 0.5));
        line.setColorAt(1, with_alpha(tone, 0));
        c.p.fillRect(QRectF(0, 0, c.area.width(), 1), line);
        c.p.setOpacity(0.25);
        c.p.fillRect(QRectF(0, 1, c.area.width(), 2), line);
        return;
    }
    const QRectF box = whole(c.area, c.word(0) + "topbottom");
    c.p.fillPath(rounded(box, 4), with_alpha(tone, 0.07));
    paint_edge(c.p, box, 4, with_alpha(tone, 0.9), with_alpha(tone, 0.45));
}

void add_control_looks(look_list &looks)
{
    looks.insert({{"frame", frame}, {"callout", callout}, {"callout_arrow", callout_arrow},
        {"check_box", check_box}, {"radio", radio}, {"field", field}, {"button", button}, {"tile", tile},
        {"toggle", toggle}, {"handle", handle}, {"strip", strip}, {"divider", divider}, {"fill", fill},
        {"glow_box", glow_box}});
}
