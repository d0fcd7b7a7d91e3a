#include "look.h"

using namespace colour;

// The maker's mark in a square.
static QPainterPath emblem_path(const QRectF &area)
{
    QPainterPath wing;
    wing.moveTo(-0.48, -0.40);
    wing.lineTo(-0.21, -0.40);
    wing.lineTo(0, 0.10);
    wing.lineTo(0, 0.48);
    wing.closeSubpath();
    QTransform place = QTransform::fromTranslate(area.center().x(), area.center().y());
    place.scale(area.width(), area.height());
    QPainterPath mark = place.map(wing);
    mark.addPath(place.map(QTransform::fromScale(-1, 1).map(wing)));
    return mark;
}

static void emblem(canvas &c)
{
    const QPainterPath mark = emblem_path(c.area.adjusted(1, 1, -1, -1));
    paint_soft(
        c.p, c.area, c.area.width() / 5, [&](QPainter &p) { p.fillPath(mark, with_alpha(accent, 0.6)); });
    c.p.fillPath(mark, down_gradient(c.area, mix(accent, Qt::white, 0.45), accent));
}

// A large mark, hardly there, to give an empty corner some depth.
static void watermark(canvas &c)
{
    const qreal side = qMin(c.area.width(), c.area.height()) * 0.95;
    const QRectF place(c.area.width() - side * 1.02, (c.area.height() - side) / 2, side, side);
    for (int ring = 0; ring < 4; ++ring) {
        const QPainterPath mark = emblem_path(place.adjusted(-ring * 34, -ring * 34, ring * 34, ring * 34));
        c.p.strokePath(mark, QPen(down_gradient(c.area, light(0.075 - ring * 0.015), light(0.01)), 1.5));
    }
    c.p.fillPath(emblem_path(place), down_gradient(place, light(0.035), light(0.004)));
}

// Bands of coloured light: aurora [cool|warm]
static void aurora(canvas &c)
{
    const qreal w = c.area.width(), h = c.area.height();
    const QVector<QColor> tones = c.says("warm")
        ? QVector<QColor>{QColor(255, 120, 60), QColor(230, 60, 140), QColor(110, 60, 230)}
        : c.says("cool") ? QVector<QColor>{QColor(40, 120, 230), QColor(60, 190, 240), QColor(50, 220, 190)}
                         : QVector<QColor>{QColor(60, 190, 250), QColor(130, 90, 250), QColor(240, 70, 170)};
    if (c.says("leftwards"))
        c.p.setTransform(QTransform::fromTranslate(w, 0).scale(-1, 1), true);
    for (int band = 0; band < 7; ++band) {
        QPainterPath line;
        const qreal y = h * (0.16 + band * 0.115);
        line.moveTo(w * 0.1, y + h * 0.25);
        line.cubicTo(w * 0.38, y - h * 0.35, w * 0.62, y + h * 0.5, w * 1.05, y - h * 0.18);
        QLinearGradient fade(w * 0.1, 0, w, 0);
        const QColor tone = mix(tones[band * 2 / 5 % 3], tones[(band * 2 / 5 + 1) % 3], band % 3 / 3.0);
        fade.setColorAt(0, with_alpha(tone, 0));
        fade.setColorAt(0.7, with_alpha(tone, 0.75));
        fade.setColorAt(1, with_alpha(tone, 0.35));
        paint_soft(c.p, c.area, h * 0.09, [&](QPainter &p) { p.strokePath(line, QPen(fade, h * 0.05)); });
        c.p.strokePath(line, QPen(fade, 1.2));
    }
}

static QPainterPath centred(QPainterPath text, const QRectF &area, bool left = false)
{
    const QRectF box = text.boundingRect();
    text.translate(left ? area.left() - box.left() : area.center().x() - box.center().x(),
        area.center().y() - box.center().y());
    return text;
}

// A name in wide letters: wordmark <text_with_underscores> <pixel size> [centred]
static void wordmark(canvas &c)
{
    const qreal size = c.number(1);
    const QPainterPath text =
        centred(lettering(c.word(0).replace('_', ' '), {}, int(size), 87, size * 0.14, true),
            c.area.adjusted(6, 0, -6, 0), !c.says("centred"));
    paint_soft(c.p, c.area, size * 0.35, [&](QPainter &p) { p.fillPath(text, with_alpha(accent, 0.35)); });
    c.p.fillPath(text, down_gradient(text.boundingRect(), grey(255), grey(168)));
}

// The suite's name in the title bar, a light passing over it: logo <frame> <frames> [second line]
static void logo(canvas &c)
{
    const qreal time = c.number(0) / c.number(1);
    const QRectF mark(6, 11, 40, 40);
    const QPainterPath name = lettering("PLEXA", {54, 37}, 31, 87, 4.2, true);
    const QPainterPath maker = lettering(
        c.words.size() > 2 ? c.word(2) : "VEXLOR CONTROL", {57, 52}, 10, 57, c.words.size() > 2 ? 5 : 3.1);
    const qreal sweep = -30 + 330 * time;
    const qreal arrival = qMin(1.0, time * 2.2);
    c.p.setOpacity(arrival);
    c.paint("emblem", mark.adjusted(0, 8 * (1 - arrival), 0, 8 * (1 - arrival)));
    QLinearGradient letters(sweep - 50, 0, sweep + 30, 20);
    letters.setColorAt(0, grey(218));
    letters.setColorAt(0.5, mix(accent, Qt::white, 0.5));
    letters.setColorAt(1, with_alpha(grey(218), time < 1 ? 0.25 : 1));
    if (time >= 1)
        c.p.fillPath(name, down_gradient(name.boundingRect(), grey(250), grey(160)));
    else
        c.p.fillPath(name, letters);
    c.p.fillPath(maker, with_alpha(accent, 0.85));
    if (time < 1)
        paint_soft(c.p, c.area, 9, [&](QPainter &p) {
            p.setClipRect(QRectF(sweep - 18, 0, 36, c.area.height()));
            p.fillPath(name, with_alpha(accent, 0.9));
        });
}

// spinner <frame> <frames>
static void spinner(canvas &c)
{
    const qreal side = c.area.width(), width = side / 14, radius = side / 2 - width - side * 0.06;
    const QPointF centre = c.area.center();
    const QRectF circle(centre - QPointF(radius, radius), QSizeF(2 * radius, 2 * radius));
    const qreal head = -360 * c.number(0) / c.number(1) + 90;
    QPainterPath track;
    track.addEllipse(circle);
    c.p.strokePath(track, QPen(light(0.07), width));
    QConicalGradient tail(centre, head);
    tail.setColorAt(0, mix(accent, Qt::white, 0.4));
    tail.setColorAt(0.08, accent);
    tail.setColorAt(0.72, with_alpha(accent, 0));
    tail.setColorAt(1, with_alpha(accent, 0));
    QPainterPath arc;
    arc.arcMoveTo(circle, head);
    arc.arcTo(circle, head, 262);
    paint_soft(c.p, c.area, width * 1.6,
        [&](QPainter &p) { p.strokePath(arc, QPen(tail, width, Qt::SolidLine, Qt::FlatCap)); });
    c.p.strokePath(arc, QPen(tail, width, Qt::SolidLine, Qt::FlatCap));
    QPainterPath tip;
    tip.addEllipse(
        centre + QPointF(radius * std::cos(head * M_PI / 180), -radius * std::sin(head * M_PI / 180)),
        width / 2, width / 2);
    c.p.fillPath(tip, mix(accent, Qt::white, 0.4));
}

// Three, two, one: countdown <frame> <frames>
static void countdown(canvas &c)
{
    const int frame = int(c.number(0)), second = int(c.number(1)) / 3;
    const qreal gone = qreal(frame % second) / second;
    const QPointF centre = c.area.center();
    const QRectF circle(centre - QPointF(112, 112), QSizeF(224, 224));
    QPainterPath disc, rest;
    disc.addEllipse(circle);
    c.p.fillPath(disc, shade(0.55));
    c.p.strokePath(disc, QPen(light(0.09), 8));
    rest.arcMoveTo(circle, 90);
    rest.arcTo(circle, 90, 360 * (1 - gone));
    paint_soft(c.p, circle, 10, [&](QPainter &p) { p.strokePath(rest, QPen(with_alpha(accent, 0.8), 9)); });
    c.p.strokePath(rest, QPen(accent, 8, Qt::SolidLine, Qt::FlatCap));
    QPainterPath digit = centred(lettering(QString::number(3 - frame / second), {}, 128, 75), c.area);
    QTransform grow = QTransform::fromTranslate(centre.x(), centre.y());
    grow.scale(1 + 0.12 * gone, 1 + 0.12 * gone).translate(-centre.x(), -centre.y());
    c.p.setOpacity(1 - gone * gone * 0.7);
    c.p.fillPath(grow.map(digit), down_gradient(circle, grey(255), grey(170)));
}

// The moving light in a progress bar: progress_wave <frame> <frames>
static void progress_wave(canvas &c)
{
    const qreal w = c.area.width(), x = (c.number(0) / c.number(1)) * 2 * w - w / 2;
    QLinearGradient wave(x - w / 2, 0, x + w / 2, 0);
    wave.setColorAt(0, light(0));
    wave.setColorAt(0.5, light(0.38));
    wave.setColorAt(1, light(0));
    c.p.fillRect(c.area, wave);
}

static void prompt_arrow(canvas &c)
{
    const bool over = c.state() == button_state::over;
    const QPainterPath tab = rounded(c.area.adjusted(1, 1, -1, 10), 8); // its foot is below the page
    c.p.fillPath(tab, down_gradient(c.area, grey(over ? 66 : 52), grey(28)));
    c.p.strokePath(tab, QPen(over ? accent : grey(92), 1.5));
    c.glyph("down", QRectF(c.area.center() - QPointF(11, 10), QSizeF(22, 22)), over ? grey(250) : grey(190),
        accent, 2);
}

// Rings to click on: target <full|half|off>
static void target(canvas &c)
{
    const QPointF centre = c.area.center();
    const qreal radius = c.area.width() / 2 - 3;
    const bool off = c.says("off");
    const QColor tone = off ? grey(70) : accent;
    c.p.setOpacity(c.says("half") ? 0.5 : 1);
    for (const qreal part : {1.0, 0.68, 0.36}) {
        QPainterPath ring;
        ring.addEllipse(centre, radius * part, radius * part);
        c.p.fillPath(ring, with_alpha(tone, off ? 0.05 : 0.09));
        c.p.strokePath(ring, QPen(with_alpha(tone, off ? 0.7 : 0.95), c.area.width() > 80 ? 2 : 1.4));
    }
    QPainterPath heart;
    heart.addEllipse(centre, radius * 0.09, radius * 0.09);
    if (off)
        c.p.fillPath(heart, tone);
    else
        paint_light(c.p, heart, tone, radius * 0.12);
}

static void crosshair(canvas &c)
{
    const QPointF m = c.area.center();
    for (const int turn : {0, 90, 180, 270}) {
        c.p.save();
        c.p.translate(m);
        c.p.rotate(turn);
        c.p.fillRect(QRectF(-1.5, 5, 3, 17), shade(0.7));
        c.p.fillRect(QRectF(-0.5, 6, 1, 15), grey(255));
        c.p.restore();
    }
    c.p.fillRect(QRectF(m - QPointF(0.5, 0.5), QSizeF(1, 1)), danger);
}

static void stripes(canvas &c)
{
    c.paint("stage", c.area);
    c.p.setPen(QPen(light(0.022), 14));
    for (qreal x = -c.area.height(); x < c.area.width(); x += 42)
        c.p.drawLine(QPointF(x, c.area.height()), QPointF(x + c.area.height(), 0));
}

// A corner of light for the update pages.
static void update_scene(canvas &c)
{
    c.paint("watermark", c.area);
    c.p.setOpacity(0.4);
    c.paint("aurora cool",
        QRectF(c.area.width() * 0.35, c.area.height() * 0.1, c.area.width() * 0.65, c.area.height() * 0.8));
    QLinearGradient mask(c.area.topLeft(), c.area.topRight());
    mask.setColorAt(0, Qt::transparent);
    mask.setColorAt(0.8, Qt::black);
    c.p.setOpacity(1);
    c.p.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    c.p.fillRect(c.area, mask);
}

static void banner(canvas &c)
{
    QLinearGradient night(c.area.topLeft(), c.area.bottomRight());
    night.setColorAt(0, QColor(16, 22, 32));
    night.setColorAt(1, QColor(8, 10, 14));
    QPainterPath top;
    top.addRoundedRect(c.area.adjusted(0, 0, 0, 20), 6, 6);
    c.p.setClipPath(top);
    c.p.fillRect(c.area, night);
    c.paint("aurora", QRectF(c.area.width() * 0.25, -10, c.area.width() * 0.75, c.area.height() + 10));
    c.p.setClipPath(top);
    c.paint("emblem", QRectF(42, 52, 62, 62));
    c.paint("wordmark PLEXA_II 46", QRectF(118, 46, 400, 74));
}

static void paint_phone(canvas &c, const QRectF &body)
{
    c.p.fillPath(rounded(body, body.width() * 0.14), down_gradient(body, grey(74), grey(26)));
    const QRectF screen = body.adjusted(3, 3, -3, -3);
    c.p.fillPath(
        rounded(screen, body.width() * 0.11), down_gradient(screen, QColor(20, 30, 42), QColor(8, 10, 14)));
    paint_edge(c.p, body, body.width() * 0.14, light(0.5), light(0.08));
    const qreal bar = screen.width() / 9;
    const qreal levels[] = {0.35, 0.6, 0.45, 0.8};
    for (int i = 0; i < 4; ++i) {
        const qreal height = screen.height() * 0.38 * levels[i];
        c.p.fillRect(QRectF(screen.x() + bar * (1 + 2 * i), screen.bottom() - screen.height() * 0.16 - height,
                         bar, height),
            i == 3 ? accent : with_alpha(accent, 0.5));
    }
    c.paint("emblem",
        QRectF(screen.center().x() - screen.width() * 0.17, screen.y() + screen.height() * 0.13,
            screen.width() * 0.34, screen.width() * 0.34));
}

static void phone_scene(canvas &c)
{
    c.glyph("desktop", QRectF(8, 4, 106, 106), grey(120), accent, 2.4);
    c.glyph("sound", QRectF(116, 44, 26, 26), Qt::transparent, accent, 2);
    paint_phone(c, QRectF(156, 8, 54, 100));
}

static void pairing(canvas &c)
{
    paint_phone(c, QRectF(14, 4, 38, 72));
    for (int dot = 0; dot < 4; ++dot) {
        QPainterPath light;
        light.addEllipse(QPointF(63 + dot * 8, 40), 1.7, 1.7);
        paint_light(c.p, light, accent, 3, 0.9);
    }
    c.glyph("desktop", QRectF(92, 8, 64, 64), grey(180), accent, 2);
}

static void connect_scene(canvas &c)
{
    const qreal w = c.area.width(), h = c.area.height();
    c.p.setOpacity(0.6);
    c.paint("aurora cool", QRectF(w * 0.2, 0, w * 0.7, h));
    c.p.setOpacity(1);
    paint_phone(c, QRectF(w * 0.68, 14, 104, h - 24));
    c.paint("wordmark PLEXA_CONNECT 36", QRectF(20, h / 2 - 50, w * 0.6, 100));
}

static void keycap_scene(canvas &c)
{
    c.paint("keycap", QRectF(4, 22, 60, 60));
    c.paint("keycap", QRectF(38, 22, 60, 60));
    c.glyph("repeat", QRectF(33, 2, 32, 32), accent, accent, 2.2);
}

static void orva_back(canvas &c)
{
    c.p.fillRect(c.area, grey(6));
    c.paint("aurora", c.area.adjusted(0, -20, 0, -c.area.height() * 0.2));
    c.paint("wordmark ORVA 58", QRectF(30, c.area.height() * 0.18, c.area.width() * 0.7, 90));
    const QRectF foot(0, c.area.height() * 0.45, c.area.width(), c.area.height() * 0.55);
    c.p.fillRect(foot, down_gradient(foot, grey(6, 0), grey(6)));
}

void add_scene_looks(look_list &looks)
{
    looks.insert({{"emblem", emblem}, {"watermark", watermark}, {"aurora", aurora}, {"wordmark", wordmark},
        {"logo", logo}, {"spinner", spinner}, {"countdown", countdown}, {"progress_wave", progress_wave},
        {"prompt_arrow", prompt_arrow}, {"target", target}, {"crosshair", crosshair}, {"stripes", stripes},
        {"update_scene", update_scene}, {"banner", banner}, {"phone_scene", phone_scene},
        {"pairing", pairing}, {"connect_scene", connect_scene}, {"keycap_scene", keycap_scene},
        {"orva_back", orva_back}});
}
