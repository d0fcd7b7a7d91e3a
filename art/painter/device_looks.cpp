#include "device.h"
#include "look.h"

using namespace colour;

// How a kind of device is turned towards the viewer.
static QTransform pose_of(const device &product)
{
    QTransform pose;
    if (product.kind == "mouse" || product.kind == "dongle")
        pose.rotate(product.kind == "mouse" ? 27 : 40);
    else if (product.kind == "keyboard")
        pose.scale(1, 0.92).rotate(-9);
    else if (product.kind == "pad")
        pose.scale(1, 0.62).rotate(-12);
    return pose;
}

// Draws a device so that it fills an area, with a soft shadow below it.
static void paint_in(QPainter &p, const device &product, const QRectF &area)
{
    const QSizeF size = size_of(product);
    const QTransform pose = pose_of(product);
    const QRectF box = pose.mapRect(QRectF(QPointF(), size));
    const qreal scale = qMin(area.width() / box.width(), area.height() / box.height());
    p.save();
    p.translate(area.center());
    p.scale(scale, scale);
    p.translate(-box.center());
    p.setTransform(pose * p.transform());
    const QRectF foot(size.width() * 0.12, size.height() * 0.14, size.width() * 0.8, size.height() * 0.84);
    paint_soft(p, foot, size.height() * 0.12,
        [&](QPainter &soft) { soft.fillPath(rounded(foot, 30), shade(0.85)); });
    paint_device(p, product);
    p.restore();
}

static device device_of(canvas &c)
{
    if (!c.book.devices.contains(c.word(0)))
        qFatal("no product is called \"%s\"", qPrintable(c.word(0)));
    return device(c.word(0), c.book.devices[c.word(0)]);
}

// A program or feature has no body: it shows its glyph on a tile.
static void paint_software(canvas &c, const QRectF &area)
{
    const qreal side = qMin(area.width(), area.height());
    const QString glyph = c.book.devices[c.word(0)].section(' ', 1);
    c.p.save();
    c.p.translate(area.center());
    c.p.scale(side / 60, side / 60);
    c.paint("function " + glyph, QRectF(-33.5, -33.5, 67, 67));
    c.p.restore();
}

// In the row of products: device_icon <alias> <normal|active|inactive>
static void device_icon(canvas &c)
{
    device product = device_of(c);
    const bool active = c.says("active"), gone = c.says("inactive");
    product.lit = !gone;
    const QRectF place(12, 3, c.area.width() - 24, c.area.height() - 17);
    if (active) {
        QRadialGradient shine(place.center(), place.width() * 0.5);
        shine.setColorAt(0, with_alpha(accent, 0.34));
        shine.setColorAt(0.6, with_alpha(accent, 0.10));
        shine.setColorAt(1, with_alpha(accent, 0));
        c.p.save();
        c.p.translate(0, place.center().y() * 0.32);
        c.p.scale(1, 0.68);
        c.p.fillRect(c.area.adjusted(0, -40, 0, 60), shine);
        c.p.restore();
    }
    const qreal scale = c.p.transform().m11();
    QImage picture((c.area.size() * scale).toSize(), QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter p(&picture);
    p.setRenderHints(c.p.renderHints());
    p.setPen(Qt::NoPen);
    p.scale(scale, scale);
    if (product.kind == "software") {
        canvas tile{p, c.area, c.words, c.book};
        paint_software(tile, place);
    } else {
        paint_in(p, product, place);
    }
    if (gone) { // greyed
        p.setCompositionMode(QPainter::CompositionMode_SourceAtop);
        p.fillRect(c.area, grey(60, 90));
    }
    p.end();
    c.p.setOpacity(gone ? 0.7 : active ? 1 : 0.9);
    c.p.drawImage(c.area, picture);
}

// Behind a page: the device at the right in its own light, which reaches the page's black before the edges.
static void device_back(canvas &c)
{
    device product = device_of(c);
    const QColor page(7, 7, 7);
    const qreal w = c.area.width(), h = c.area.height();
    const auto fade_out = [&](const QPointF &from, const QPointF &to) {
        QLinearGradient fade(from, to);
        fade.setColorAt(0, with_alpha(page, 0));
        fade.setColorAt(1, page);
        c.p.fillRect(c.area, fade);
    };
    c.p.fillRect(c.area, page);
    QRadialGradient shine(w * 0.68, h * 0.52, w * 0.42);
    shine.setColorAt(0, mix(page, product.light, 0.34));
    shine.setColorAt(0.5, mix(page, product.light, 0.11));
    shine.setColorAt(1, page);
    c.p.fillRect(c.area, shine);
    fade_out({0, h * 0.35}, {0, 0});
    fade_out({w * 0.78, 0}, {w, 0});
    if (product.kind == "software")
        paint_software(c, QRectF(w * 0.52, h * 0.22, w * 0.32, h * 0.5));
    else
        paint_in(c.p, product, QRectF(w * 0.38, h * 0.05, w * 0.59, h * 0.88));
    fade_out({w * 0.55, 0}, {0, 0});
    fade_out({0, h * 0.6}, {0, h});
}

// The device alone: device <alias> [dark]
static void device_alone(canvas &c)
{
    device product = device_of(c);
    product.lit = !c.says("dark");
    paint_in(c.p, product, c.area.adjusted(4, 4, -4, -4));
}

void add_device_looks(look_list &looks)
{
    looks.insert({{"device_icon", device_icon}, {"device_back", device_back}, {"device", device_alone}});
}
