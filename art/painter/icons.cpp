#include "glyph.h"
#include "look.h"

using namespace colour;

static QColor line_of(button_state state)
{
    return state == button_state::over ? grey(232)
        : state == button_state::down  ? accent
        : state == button_state::off   ? grey(58)
                                       : grey(134);
}

// icon <glyph> <state> [size] [width of the lines] [danger]: a mark alone, on whole pixels
static void icon(canvas &c)
{
    const button_state state = c.state(1);
    const qreal side = c.number(2, qMin(c.area.width(), c.area.height()));
    const QRectF place(
        std::floor((c.area.width() - side) / 2), std::floor((c.area.height() - side) / 2), side, side);
    const QColor line = c.says("danger") ? danger : line_of(state);
    const QColor highlight = c.says("danger") || state == button_state::off ? line : accent;
    c.glyph(c.word(0), place, line, highlight, c.number(3, side > 20 ? 1.6 : 1.3));
}

// A round button for windows: window_button <glyph> <state>
static void window_button(canvas &c)
{
    const button_state state = c.state(1);
    const bool closes = c.word(0) == "close";
    if (state != button_state::normal) {
        const QColor tone = closes ? danger : grey(110);
        c.p.fillPath(rounded(c.area.adjusted(1, 1, -1, -1), 4),
            down_gradient(c.area, with_alpha(tone, state == button_state::down ? 0.35 : 0.75),
                with_alpha(tone, state == button_state::down ? 0.55 : 0.5)));
    }
    const qreal side = c.number(2, 13);
    const QRectF place(
        std::floor((c.area.width() - side) / 2), std::floor((c.area.height() - side) / 2), side, side);
    c.glyph(c.word(0), place, state == button_state::normal ? grey(140) : grey(245), accent, 1.4);
}

// What a function does, on a dark tile with a light edge: function <glyph>
static void function(canvas &c)
{
    const QRectF tile = c.area.adjusted(4, 4, -4, -4);
    paint_soft(c.p, tile, 6, [&](QPainter &p) { p.fillPath(rounded(tile.translated(0, 1), 8), shade(0.6)); });
    c.p.fillPath(rounded(tile, 8), down_gradient(tile, grey(48), grey(18)));
    QRadialGradient shine(tile.center().x(), tile.bottom() + 6, tile.width() * 0.75);
    shine.setColorAt(0, with_alpha(accent, 0.28));
    shine.setColorAt(1, with_alpha(accent, 0));
    c.p.fillPath(rounded(tile, 8), shine);
    paint_edge(c.p, tile, 8, grey(4), grey(2));
    paint_edge(c.p, tile.adjusted(1, 1, -1, -1), 7, light(0.22), light(0.05));
    const qreal side = c.number(1, 34);
    const QRectF place(tile.center() - QPointF(side, side) / 2, QSizeF(side, side));
    paint_soft(c.p, place, 5, [&](QPainter &p) { // the highlight glows
        canvas light{p, c.area, c.words, c.book};
        light.glyph(c.word(0), place, Qt::transparent, with_alpha(accent, 0.75), 4);
    });
    c.glyph(c.word(0), place, grey(214), accent, 1.8);
}

// The tile of the double-click test, its button lighting up twice: double_click <time>
static void double_click(canvas &c)
{
    const qreal time = c.number(0);
    const qreal press = time < 0.3 ? 1 - time / 0.3 : time < 0.45 ? 0 : qMax(0.0, 1 - (time - 0.45) / 0.4);
    c.p.fillRect(c.area, grey(20));
    canvas tile{c.p, c.area, {"mouse_plain", "34"}, c.book};
    function(tile);
    const QRectF left(c.area.center().x() - 7, c.area.center().y() - 13, 7, 11);
    QPainterPath button = rounded(left, 3);
    paint_soft(c.p, left, 8, [&](QPainter &p) { p.fillPath(button, with_alpha(accent, press)); });
    c.p.fillPath(button, with_alpha(mix(accent, Qt::white, 0.4), press));
}

// chevron <up|down|left|right> <state> [margin at the right]
static void chevron(canvas &c)
{
    const button_state state = c.state(1);
    const bool upright = c.word(0) == "left" || c.word(0) == "right";
    const qreal along = c.number(3, 8), deep = along / 2;
    const qreal margin = c.number(2, (c.area.width() - (upright ? deep : along)) / 2);
    const QPointF centre(c.area.width() - margin - (upright ? deep : along) / 2, c.area.center().y());
    QPainterPath mark;
    mark.moveTo(-along / 2, -deep / 2);
    mark.lineTo(0, deep / 2);
    mark.lineTo(along / 2, -deep / 2);
    QTransform place = QTransform::fromTranslate(centre.x(), centre.y());
    place.rotate(c.word(0) == "up" ? 180 : c.word(0) == "left" ? 90 : c.word(0) == "right" ? -90 : 0);
    c.p.strokePath(place.map(mark), QPen(line_of(state), 1.6, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
}

// A small round light: lamp <on|off|hit> [radius]
static void lamp(canvas &c)
{
    const QColor tone = c.says("on") ? good : c.says("hit") ? danger : grey(70);
    QPainterPath dot;
    dot.addEllipse(c.area.center(), c.number(1, 4.5), c.number(1, 4.5));
    if (c.says("off"))
        c.p.fillPath(dot, tone);
    else
        paint_light(c.p, dot, tone, 5, 0.8);
}

// A badge with a glyph, for marks that lie on other pictures: badge <glyph> <accent|warning|grey>
static void badge(canvas &c)
{
    const QColor tone = c.says("warning") ? warning : c.says("accent") ? accent : grey(120);
    const qreal side = qMin(c.area.width(), c.area.height()) - 1;
    const QRectF disc(c.area.center() - QPointF(side, side) / 2, QSizeF(side, side));
    c.p.fillPath(
        rounded(disc, side / 2), down_gradient(disc, mix(tone, Qt::white, 0.25), mix(tone, Qt::black, 0.25)));
    c.glyph(c.word(0), disc.adjusted(side * 0.16, side * 0.16, -side * 0.16, -side * 0.16), grey(12),
        grey(12), 1.6);
}

// The letter i that explains something.
static void info(canvas &c)
{
    const QRectF disc(c.area.center() - QPointF(5, 5), QSizeF(10, 10));
    const bool over = c.state() == button_state::over;
    c.p.fillPath(rounded(disc, 5),
        over ? down_gradient(disc, mix(accent, Qt::white, 0.2), accent_deep)
             : down_gradient(disc, grey(112), grey(70)));
    c.p.fillRect(QRectF(disc.center().x() - 0.75, disc.y() + 4.2, 1.5, 3.8), grey(12));
    c.p.fillRect(QRectF(disc.center().x() - 0.75, disc.y() + 2, 1.5, 1.4), grey(12));
}

static void warning_sign(canvas &c)
{
    const qreal side = qMin(c.area.width(), c.area.height() * 1.1);
    const QRectF place(c.area.center() - QPointF(side, side) / 2, QSizeF(side, side));
    c.glyph("warning", place, warning, warning, side > 18 ? 1.8 : 1.5);
}

// boxed <glyph> <state> [<side>]: a small square button
static void boxed(canvas &c)
{
    const button_state state = c.state(1);
    const qreal side = c.number(2, qMin(c.area.width(), c.area.height())) - 1;
    const QRectF box(
        std::floor((c.area.width() - side) / 2) + 0.0, std::floor((c.area.height() - side) / 2), side, side);
    c.p.fillPath(rounded(box, 3),
        state == button_state::normal ? down_gradient(box, grey(44), grey(24))
                                      : down_gradient(box, grey(78), grey(44)));
    paint_edge(c.p, box, 3, grey(state == button_state::normal ? 80 : 130),
        grey(state == button_state::normal ? 52 : 84));
    const qreal inner = std::round(side * 0.72);
    const QRectF place(box.center() - QPointF(inner, inner) / 2, QSizeF(inner, inner));
    c.glyph(c.word(0), place,
        state == button_state::down       ? accent
            : state == button_state::over ? grey(240)
                                          : grey(160),
        accent, 1.5);
}

// The frame around a chosen picture.
static void selection(canvas &c)
{
    const bool chosen = c.state() == button_state::down;
    paint_soft(c.p, c.area, 3, [&](QPainter &p) {
        paint_edge(p, c.area.adjusted(1, 1, -1, -1), 4, with_alpha(accent, chosen ? 0.9 : 0.3),
            with_alpha(accent, 0.3), 2);
    });
    paint_edge(c.p, c.area.adjusted(1, 1, -1, -1), 4, chosen ? accent : grey(150),
        chosen ? accent_deep : grey(90), 1.4);
}

// The hand that drags.
static void hand(canvas &c)
{
    const bool closed = c.says("closed");
    QPainterPath palm;
    palm.setFillRule(Qt::WindingFill);
    palm.addRoundedRect(QRectF(6, closed ? 10 : 11, 13, closed ? 9 : 10), 4, 4);
    const qreal tops[] = {closed ? 8.0 : 4.5, closed ? 7.2 : 2.5, closed ? 7.6 : 3.2, closed ? 8.6 : 5.5};
    for (int finger = 0; finger < 4; ++finger)
        palm.addRoundedRect(QRectF(6.2 + finger * 3.15, tops[finger], 3.1, 12), 1.5, 1.5);
    QPainterPath thumb;
    thumb.addRoundedRect(QRectF(0, 0, closed ? 5 : 7, 3.2), 1.6, 1.6);
    palm.addPath(
        QTransform::fromTranslate(closed ? 4 : 2, closed ? 12 : 11).rotate(closed ? 20 : 42).map(thumb));
    palm = palm.simplified();
    c.p.strokePath(palm, QPen(grey(20), 2.2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    c.p.fillPath(palm, grey(250));
    for (int finger = 1; finger < 4; ++finger)
        c.p.fillRect(QRectF(6 + finger * 3.15, tops[finger] + 2.5, 0.7, closed ? 4 : 7), grey(130));
}

// An outside service: app <glyph> <colour>
static void app(canvas &c)
{
    const QColor tone(c.word(1));
    const qreal side = qMin(c.area.width(), c.area.height());
    const QRectF box(c.area.center() - QPointF(side, side) / 2, QSizeF(side, side));
    const QRectF tile = box.adjusted(side * 0.04, side * 0.04, -side * 0.04, -side * 0.04);
    c.p.fillPath(rounded(tile, side * 0.26),
        down_gradient(tile, mix(tone, Qt::white, 0.12), mix(tone, Qt::black, 0.38)));
    paint_edge(c.p, tile, side * 0.26, light(0.4), light(0.05), qMax(1.0, side / 30));
    const QRectF place = tile.adjusted(side * 0.13, side * 0.13, -side * 0.13, -side * 0.13);
    c.glyph(c.word(0), place, grey(255), grey(255), qMax(1.3, side / 17));
}

// The suite and a service side by side: partners <glyph> <colour>
static void partners(canvas &c)
{
    const qreal side = c.area.height() - 6, w = c.area.width();
    c.paint("emblem", QRectF(8, 3, side, side));
    c.glyph("close", QRectF(w / 2 - 7, c.area.center().y() - 7, 14, 14), grey(110), grey(110), 1.4);
    c.paint("app " + c.word(0) + ' ' + c.word(1), QRectF(w - side - 8, 3, side, side));
}

// linked <glyph> <colour> <on|off>
static void linked(canvas &c)
{
    const qreal side = c.area.height() - 3;
    const QRectF tile(std::floor(c.area.center().x() - side / 2), 1, side, side);
    const bool on = c.says("on");
    c.paint("app " + c.word(0) + ' ' + (on ? c.word(1) : "#4a4b4d"), tile);
    c.paint(
        on ? "badge check accent" : "badge close grey", QRectF(tile.right() - 9, tile.bottom() - 13, 15, 15));
}

static void tab_icon(canvas &c)
{
    const button_state state = c.state();
    c.paint(state == button_state::down   ? "tab down"
            : state == button_state::over ? "tab hover"
                                          : "tab normal",
        c.area);
    c.paint("icon " + c.word(1) + ' ' + c.word(0) + " 18 1.5", c.area);
}

// The arrow of a recorded key: down for a press, up for its release.
static void step(canvas &c)
{
    const bool up = c.says("up");
    const QRectF place = c.area.adjusted(1, 1, -1, -1);
    paint_glyph(c.p, up ? "M12 20 V5 M6 11 L12 5 L18 11" : "M12 4 V19 M6 13 L12 19 L18 13", place,
        {up ? grey(150) : accent, accent, 1.6});
}

static void compatible(canvas &c)
{
    const bool fits = c.word(0) == "compatible";
    const qreal side = qMin(c.area.width() * 1.2, c.area.height() * 1.25);
    const QRectF place(c.area.center() - QPointF(side, side) / 2, QSizeF(side, side));
    c.glyph(c.word(1), place, fits ? grey(190) : grey(62), fits ? accent : grey(62), 1.5);
}

// The lines of a tree: branch <end|more>
static void branch(canvas &c)
{
    const qreal x = std::floor(c.area.width() / 2), y = std::floor(c.area.height() / 2);
    c.p.fillRect(QRectF(x, 0, 1, c.says("end") ? y : c.area.height()), grey(70));
    c.p.fillRect(QRectF(x, y, c.area.width() - x, 1), grey(70));
}

static void connector(canvas &c)
{
    QPainterPath half;
    half.moveTo(c.says("left") ? 9 : 0, 0);
    half.lineTo(c.says("left") ? 4 : 5, 3);
    half.lineTo(c.says("left") ? 9 : 0, 6);
    half.closeSubpath();
    c.p.fillPath(half, grey(96));
}

// In the notification area: tray <device> <percent|charging>. Panels are dark or light, so all that is light
// has a dark edge.
static void tray(canvas &c)
{
    const bool charging = c.says("charging");
    const qreal level = charging ? 100 : c.number(1);
    const QColor tone = charging ? accent : level <= 20 ? danger : level <= 40 ? warning : good;
    const auto edged_glyph = [&c](const QString &name, const QRectF &place, const QColor &line,
                                 const QColor &detail) {
        c.glyph(name, place, grey(30), grey(30), 6);
        c.glyph(name, place, line, detail, 3);
    };
    edged_glyph(c.word(0), QRectF(2, -1, 34, 34), grey(238), tone);
    const QRectF cell(5, 33, 36, 13);
    c.p.fillPath(rounded(cell.adjusted(-1.5, -1.5, 1.5, 1.5), 4), grey(30));
    c.p.fillRect(QRectF(cell.right(), cell.y() + 2.5, 4.5, 8), grey(30));
    c.p.fillRect(QRectF(cell.right(), cell.y() + 4, 3, 5), grey(238));
    paint_edge(c.p, cell, 3, grey(238), grey(238), 2);
    c.p.fillRect(
        QRectF(cell.x() + 3, cell.y() + 3, (cell.width() - 6) * level / 100, cell.height() - 6), tone);
    if (charging)
        edged_glyph("fx_impulse", QRectF(24, 6, 26, 26), accent, accent);
}

// Over a product that is not connected.
static void disconnected(canvas &c)
{
    const QRectF place(c.area.center().x() - 9, c.area.height() - 34, 18, 18);
    c.p.fillPath(rounded(place, 9), grey(18, 220));
    paint_edge(c.p, place, 9, grey(92), grey(62));
    c.glyph("link", place.adjusted(3, 3, -3, -3), grey(130), grey(130), 1.2);
    c.p.strokePath(
        [&] {
            QPainterPath line;
            line.moveTo(place.topRight() + QPointF(-5, 4));
            line.lineTo(place.bottomLeft() + QPointF(5, -4));
            return line;
        }(),
        QPen(danger, 1.4));
}

void add_icon_looks(look_list &looks)
{
    looks.insert({{"icon", icon}, {"window_button", window_button}, {"function", function},
        {"double_click", double_click}, {"chevron", chevron}, {"lamp", lamp}, {"badge", badge},
        {"info", info}, {"warning", warning_sign}, {"boxed", boxed}, {"selection", selection}, {"hand", hand},
        {"app", app}, {"partners", partners}, {"linked", linked}, {"tab_icon", tab_icon}, {"step", step},
        {"compatible", compatible}, {"branch", branch}, {"connector", connector}, {"tray", tray},
        {"disconnected", disconnected}});
}
