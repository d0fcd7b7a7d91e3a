#include "look.h"

using namespace colour;

// The three pieces of something that is stretched: the shape goes on where a piece ends.
static QRectF stretched(const canvas &c)
{
    return c.says("middle") ? c.area.adjusted(-99, 0, 99, 0)
        : c.says("left")    ? c.area.adjusted(0, 0, 99, 0)
        : c.says("right")   ? c.area.adjusted(-99, 0, 0, 0)
                            : c.area;
}

// panel <top> <bottom> <radius>
static void panel(canvas &c)
{
    const qreal radius = c.number(2);
    c.p.fillPath(rounded(c.area, radius), down_gradient(c.area, QColor(c.word(0)), QColor(c.word(1))));
    if (radius > 0) {
        paint_edge(c.p, c.area, radius, grey(2), grey(2));
        paint_edge(c.p, c.area.adjusted(1, 1, -1, -1), radius - 1, light(0.20), light(0.05));
        return;
    }
    c.p.fillRect(QRectF(0, 0, c.area.width(), 1), light(0.10));
    c.p.fillRect(QRectF(0, c.area.height() - 1, c.area.width(), 1), shade(0.55));
}

// Behind the content of a pop-up: near black, a breath of light from above, fine slanted lines.
static void stage(canvas &c)
{
    c.p.fillRect(c.area, grey(9));
    c.p.setPen(QPen(light(0.012), 9));
    for (qreal x = -c.area.height(); x < c.area.width(); x += 34)
        c.p.drawLine(QPointF(x, c.area.height()), QPointF(x + c.area.height() * 0.6, 0));
    c.p.setPen(Qt::NoPen);
    QRadialGradient shine(c.area.width() / 2, 0, c.area.width() * 0.55);
    shine.setColorAt(0, with_alpha(c.says("warning") ? warning : accent, 0.10));
    shine.setColorAt(1, with_alpha(accent, 0));
    c.p.fillRect(c.area, shine);
    if (c.says("warning"))
        c.glyph("mouse_plain", QRectF(c.area.width() - 190, c.area.height() - 190, 170, 170), light(0.05),
            light(0.05), 5);
    paint_edge(c.p, c.area, 0, grey(2), grey(40));
}

static QLinearGradient header_gradient(const QRectF &area)
{
    QLinearGradient tone(area.topLeft(), area.bottomLeft());
    tone.setColorAt(0, grey(46));
    tone.setColorAt(0.35, grey(29));
    tone.setColorAt(1, grey(15));
    return tone;
}

static void header(canvas &c)
{
    c.p.fillRect(c.area, header_gradient(c.area));
    c.p.fillRect(QRectF(0, 0, c.area.width(), 1), light(0.10));
    c.p.fillRect(QRectF(0, c.area.height() - 2, c.area.width(), 1), grey(4));
    c.p.fillRect(QRectF(0, c.area.height() - 1, c.area.width(), 1), grey(44));
}

// The title bar's own surface, fading towards the middle: covers what scrolls out.
static void header_fade(canvas &c)
{
    header(c);
    QLinearGradient mask(c.area.topLeft(), c.area.topRight());
    mask.setColorAt(c.says("left") ? 0 : 1, Qt::black);
    mask.setColorAt(c.says("left") ? 1 : 0, Qt::transparent);
    c.p.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    c.p.fillRect(c.area, mask);
}

// The light that slides along the products.
static void spotlight(canvas &c)
{
    const qreal w = c.area.width(), h = c.area.height();
    QRadialGradient shine(w / 2, 0, w / 2);
    shine.setColorAt(0, with_alpha(accent, 0.24));
    shine.setColorAt(1, with_alpha(accent, 0));
    c.p.save();
    c.p.translate(0, h - 3);
    c.p.scale(1, 1.5);
    c.p.fillRect(QRectF(0, -h, w, h), shine);
    c.p.restore();
    QLinearGradient line(0, 0, w, 0);
    line.setColorAt(0, with_alpha(accent, 0));
    line.setColorAt(0.5, mix(accent, Qt::white, 0.3));
    line.setColorAt(1, with_alpha(accent, 0));
    c.p.fillRect(QRectF(0, h - 4, w, 2), line);
}

// The row of a menu under the mouse, and the chosen one.
static void row(canvas &c)
{
    const bool chosen = c.state() == button_state::down;
    c.p.fillRect(c.area, chosen ? with_alpha(accent, 0.14) : light(0.08));
    if (chosen)
        c.p.fillRect(QRectF(0, 0, 2, c.area.height()), accent);
}

// tab <back|normal|hover|down>
static void tab(canvas &c)
{
    const bool back = c.word(0) == "back", chosen = c.state() == button_state::down;
    c.p.fillRect(c.area,
        chosen                                ? down_gradient(c.area, grey(58), grey(30))
            : c.state() == button_state::over ? down_gradient(c.area, grey(44), grey(24))
                                              : down_gradient(c.area, grey(30), grey(17)));
    c.p.fillRect(QRectF(0, 0, c.area.width(), 1), light(chosen ? 0.2 : 0.07));
    if (back)
        return;
    const QRectF foot(0, c.area.height() - 2, c.area.width(), 2);
    c.p.fillRect(foot, chosen ? accent : shade(0.55));
}

static void page_fade(canvas &c)
{
    const QColor page(7, 7, 7), clear(7, 7, 7, 0);
    c.p.fillRect(
        c.area, c.says("top") ? down_gradient(c.area, page, clear) : down_gradient(c.area, clear, page));
}

// A place in the profile bar: slot <normal|hover|down|drop> <left|middle|right>
static void slot(canvas &c)
{
    const QString state = c.word(0);
    const QRectF box = stretched(c);
    const bool chosen = state == "down" || state == "drop";
    c.p.fillPath(rounded(box, 5),
        chosen                 ? down_gradient(box, grey(50), grey(34))
            : state == "hover" ? down_gradient(box, grey(50), grey(30))
                               : down_gradient(box, grey(38), grey(23)));
    if (chosen) {
        QLinearGradient shine(0, c.area.bottom(), 0, c.area.top());
        shine.setColorAt(0, with_alpha(accent, 0.30));
        shine.setColorAt(0.7, with_alpha(accent, 0));
        c.p.fillPath(rounded(box, 5), shine);
    }
    paint_edge(c.p, box, 5, grey(3), grey(3));
    paint_edge(c.p, box.adjusted(1, 1, -1, -1), 4, chosen ? accent : light(0.17),
        chosen ? accent_deep : light(0.04));
}

static void name_field(canvas &c)
{
    const button_state state = c.state();
    c.p.fillRect(c.area, down_gradient(c.area, grey(8), grey(state == button_state::over ? 26 : 17)));
    const QColor rim = state == button_state::down ? accent_deep
        : state == button_state::over              ? grey(84)
                                                   : grey(50);
    c.p.fillRect(QRectF(0, 0, c.area.width(), 1), mix(rim, Qt::black, 0.4));
    c.p.fillRect(QRectF(0, c.area.height() - 1, c.area.width(), 1), rim);
    if (c.area.width() <= 1)
        c.p.fillRect(c.area, rim);
}

// Hides the end of a text that is too long.
static void text_fade(canvas &c)
{
    QLinearGradient fade(c.area.topLeft(), c.area.topRight());
    fade.setColorAt(0, grey(24, 0));
    fade.setColorAt(1, grey(24));
    c.p.fillRect(c.area, fade);
}

// The buttons of the manager bar join along a slant; each cap holds one side of it.
static QPainterPath slanted(const QRectF &area, const QString &piece)
{
    const qreal w = area.width(), h = area.height();
    QVector<QPointF> shape = {{-9, 0}, {w + 9, 0}, {w + 9, h}, {-9, h}};
    if (piece == "right")
        shape = {{-9, 0}, {w - 1, 0}, {1, h}, {-9, h}};
    else if (piece == "left")
        shape = {{w - 1, 0}, {w + 9, 0}, {w + 9, h}, {1, h}};
    else if (piece == "first")
        shape = {{w - 4, 0}, {w + 9, 0}, {w + 9, h}, {4, h}};
    QPainterPath path;
    path.addPolygon(QPolygonF(shape));
    path.closeSubpath();
    return path;
}

static void manager(canvas &c)
{
    const button_state state = c.state();
    const QPainterPath shape = slanted(c.area, c.word(1));
    c.p.fillPath(shape,
        state == button_state::over       ? down_gradient(c.area, grey(62), grey(34))
            : state == button_state::down ? down_gradient(c.area, grey(20), grey(32))
                                          : down_gradient(c.area, grey(46), grey(25)));
    c.p.setClipPath(shape);
    c.p.strokePath(shape, QPen(down_gradient(c.area, light(0.26), light(0.05)), 2));
    if (state == button_state::over)
        c.p.fillRect(QRectF(0, c.area.height() - 2, c.area.width(), 2), accent);
}

// manager_area <piece> <colour inside> <colour beyond the slant>: tells the buttons apart, never seen
static void manager_area(canvas &c)
{
    c.p.setRenderHint(QPainter::Antialiasing, false);
    c.p.fillRect(c.area, QColor(c.word(2)));
    c.p.fillPath(slanted(c.area, c.word(0)), QColor(c.word(1)));
}

// A function that can be assigned to a key: assign <normal|hover|empty> <piece>
static void assign(canvas &c)
{
    const QRectF box = stretched(c).adjusted(0, 1, 0, -1);
    if (c.says("empty")) {
        paint_edge(c.p, box, 3, grey(40), grey(46));
        return;
    }
    const bool over = c.state() == button_state::over;
    c.p.fillPath(rounded(box, 3), down_gradient(box, grey(over ? 62 : 44), grey(over ? 40 : 27)));
    paint_edge(c.p, box, 3, grey(4), grey(3));
    paint_edge(c.p, box.adjusted(1, 1, -1, -1), 2, light(over ? 0.24 : 0.15), light(0.03));
}

// A button whose left part is a window onto a colour: swatch <state>
static void swatch(canvas &c)
{
    const button_state state = c.state();
    const QRectF window(1, 1, c.area.width() - 28, c.area.height() - 2);
    QPainterPath frame = rounded(c.area, 2);
    frame.addRect(window);
    frame.setFillRule(Qt::OddEvenFill);
    c.p.fillPath(frame,
        state == button_state::normal ? down_gradient(c.area, grey(58), grey(26))
                                      : down_gradient(c.area, grey(76), grey(40)));
    paint_edge(c.p, c.area, 2, grey(6), grey(3));
    c.p.fillRect(QRectF(window.right(), 1, 1, window.height()), light(0.18));
    c.paint("chevron down " + c.word(0) + " 9 8", c.area);
}

// Pictures without transparency: opaque <the look that lies on the pop-up's grey>
static void opaque(canvas &c)
{
    c.p.fillRect(c.area, grey(29));
    c.paint(c.words.join(' '), c.area);
}

// A button that opens a list: drop_button <state>
static void drop_button(canvas &c)
{
    c.paint("button " + c.word(0), c.area);
    c.paint("chevron down " + c.word(0) + " 8 7", c.area);
}

void add_surface_looks(look_list &looks)
{
    looks.insert({{"panel", panel}, {"stage", stage}, {"header", header}, {"header_fade", header_fade},
        {"spotlight", spotlight}, {"row", row}, {"tab", tab}, {"page_fade", page_fade}, {"slot", slot},
        {"name_field", name_field}, {"text_fade", text_fade}, {"manager", manager},
        {"manager_area", manager_area}, {"assign", assign}, {"swatch", swatch}, {"opaque", opaque},
        {"drop_button", drop_button}});
}
