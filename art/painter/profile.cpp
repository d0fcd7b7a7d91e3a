#include "look.h"

using namespace colour;

// What a profile shows before it has a picture of its own.
static void profile_icon(canvas &c)
{
    const qreal w = c.area.width();
    c.p.fillPath(rounded(c.area, 4), down_gradient(c.area, grey(58), grey(22)));
    QRadialGradient shine(c.area.center().x(), c.area.bottom(), w * 0.8);
    shine.setColorAt(0, with_alpha(accent, 0.45));
    shine.setColorAt(1, with_alpha(accent, 0));
    c.p.fillPath(rounded(c.area, 4), shine);
    paint_edge(c.p, c.area, 4, light(0.28), light(0.06));
    c.paint("emblem", c.area.adjusted(w * 0.18, w * 0.18, -w * 0.18, -w * 0.18));
}

// Rounds the corners of a picture below it to the bar's own shade.
static void profile_mask(canvas &c)
{
    QPainterPath corners;
    corners.addRect(c.area);
    corners.addRoundedRect(c.area, 5, 5);
    c.p.fillPath(corners, grey(33));
    paint_edge(c.p, c.area, 5, light(0.20), light(0.05));
}

static void edit_overlay(canvas &c)
{
    const bool down = c.state() == button_state::down;
    const qreal side = std::round(c.area.width() * 0.55);
    c.p.fillPath(rounded(c.area, 4), shade(down ? 0.78 : 0.6));
    c.glyph("edit", QRectF(c.area.center() - QPointF(side, side) / 2, QSizeF(side, side)),
        down ? accent : grey(238), accent, 1.5);
    paint_edge(c.p, c.area, 4, down ? accent : grey(150), down ? accent_deep : grey(90));
}

// A tall check box that is nothing but a glyph: switch_icon <state> <glyph>
static void switch_icon(canvas &c)
{
    const button_state state = c.state();
    const QRectF place(c.area.center() - QPointF(11, 11), QSizeF(22, 22));
    if (state == button_state::down)
        paint_soft(c.p, place, 6, [&](QPainter &p) {
            canvas glow{p, c.area, c.words, c.book};
            glow.glyph(c.word(1), place, with_alpha(accent, 0.7), accent, 3);
        });
    c.glyph(c.word(1), place,
        state == button_state::down       ? accent
            : state == button_state::over ? grey(232)
                                          : grey(96),
        accent, 1.5);
}

// The image editor: what lies inside the frame becomes the profile's picture.
static void crop_frame(canvas &c)
{
    paint_edge(c.p, c.area, 6, grey(120), grey(70));
    for (const int turn : {0, 90, 180, 270}) {
        c.p.save();
        c.p.translate(c.area.center());
        c.p.rotate(turn);
        QPainterPath corner;
        const qreal reach = c.area.width() / 2 - 1.5;
        corner.moveTo(-reach, -reach + 22);
        corner.lineTo(-reach, -reach + 5);
        corner.quadTo(-reach, -reach, -reach + 5, -reach);
        corner.lineTo(-reach + 22, -reach);
        c.p.strokePath(corner, QPen(accent, 2, Qt::SolidLine, Qt::FlatCap));
        c.p.restore();
    }
}

static void crop_mask(canvas &c)
{
    c.p.setRenderHint(QPainter::Antialiasing, false);
    c.p.fillRect(c.area, Qt::white);
    c.p.fillPath(rounded(c.area, 6), Qt::black);
}

// A place of the profile bar as it will look, without its picture.
static void slot_preview(canvas &c)
{
    c.paint("slot down whole", c.area);
    c.p.fillPath(rounded(QRectF(10, 9, 47, 47), 4), grey(10));
    c.paint("name_field normal", QRectF(66, 12, c.area.width() - 78, 23));
    c.p.fillPath(lettering("PROFILE", {76, 28}, 11, 60, 1), grey(120));
    c.paint("chevron down normal", QRectF(c.area.width() - 30, 42, 15, 9));
}

void add_profile_looks(look_list &looks)
{
    looks.insert({{"profile_icon", profile_icon}, {"profile_mask", profile_mask},
        {"edit_overlay", edit_overlay}, {"switch_icon", switch_icon}, {"crop_frame", crop_frame},
        {"crop_mask", crop_mask}, {"slot_preview", slot_preview}});
}
