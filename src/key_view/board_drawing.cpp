#include "key_view/board_drawing.h"

#include "foundation/ui_text.h"
#include "kit/colours.h"
#include "platform/keys.h"

#include <QPainter>

namespace
{
constexpr double largest_unit = 54; // pixels for a letter key
constexpr int legend_size = 58;
constexpr int legends_in_row = 16;

// A picture that is being painted.
struct sheet {
    sheet(const QSize &size, qreal pixel_ratio)
        : image(size * pixel_ratio, QImage::Format_ARGB32_Premultiplied)
    {
        image.setDevicePixelRatio(pixel_ratio);
        image.fill(Qt::transparent);
        painter.begin(&image);
        painter.setRenderHint(QPainter::Antialiasing);
    }

    QImage finish()
    {
        painter.end();
        return image;
    }

    QImage image;
    QPainter painter;
};

QPainterPath rounded(const QRectF &rect, double radius)
{
    QPainterPath path;
    path.addRoundedRect(rect, radius, radius);
    return path;
}

QLinearGradient downwards(const QRectF &rect, const QColor &top, const QColor &bottom)
{
    QLinearGradient gradient(rect.topLeft(), rect.bottomLeft());
    gradient.setColorAt(0, top);
    gradient.setColorAt(1, bottom);
    return gradient;
}

QPainterPath path_of(const QPolygonF &outline)
{
    QPainterPath path;
    path.addPolygon(outline);
    path.closeSubpath();
    return path;
}

// Between the caps of a keyboard there is room for their light.
QPainterPath cap_of(const layout_key &key, const kb_layout_key_c &placed, double unit)
{
    const double gap = key.shape == layout_key::button ? 0 : qRound(unit * 0.055), radius = unit * 0.11;
    const QRectF cap = QRectF(placed.rect).adjusted(gap, gap, -gap, -gap);
    if (key.outline.isEmpty())
        return rounded(cap, key.shape == layout_key::knob ? cap.width() / 2 : radius);
    if (key.shape == layout_key::button)
        return path_of(placed.outline);
    const QPointF notch = placed.outline[4]; // of a tall Enter key
    return rounded({cap.topLeft(), QPointF(cap.right(), notch.y() - gap)}, radius)
        .united(rounded({QPointF(notch.x() + gap, cap.top()), cap.bottomRight()}, radius));
}

kb_layout_key_c place_key(const layout_key &key, int number, double unit)
{
    const auto to_pixels = [unit](const QRectF &rect) {
        return QRect((rect.topLeft() * unit).toPoint(), (rect.bottomRight() * unit).toPoint() - QPoint(1, 1));
    };
    kb_layout_key_c placed{.index = key.id, .lit_index = key.id, .z_order = key.outline.isEmpty()};
    placed.rect = to_pixels(key.place);
    placed.is_rectangular = key.outline.isEmpty();
    placed.outline =
        placed.is_rectangular ? QRectF(placed.rect) : QTransform::fromScale(unit, unit).map(key.outline);
    placed.caption = key.caption.isNull() ? QRect() : to_pixels(key.caption);
    placed.legend = {QPoint(number % legends_in_row, number / legends_in_row) * legend_size,
        QSize(legend_size, legend_size)};
    placed.select_color.setAlpha(110);
    placed.is_selectable = !key.is_fixed;
    return placed;
}

void paint_body(QPainter &painter, const key_layout &layout, double unit)
{
    const QPainterPath body = layout.body.isEmpty()
        ? rounded(QRectF({}, layout.size * unit).adjusted(0.5, 0.5, -0.5, -0.5), unit * 0.25)
        : path_of(QTransform::fromScale(unit, unit).map(layout.body));
    const bool is_mouse = !layout.body.isEmpty();
    painter.setPen(colour::line_hover);
    painter.setBrush(downwards(body.boundingRect(), is_mouse ? QColor(52, 53, 56) : QColor(20, 20, 21),
        is_mouse ? QColor(38, 39, 42) : QColor(11, 11, 12)));
    painter.drawPath(body);
}

void paint_cap(QPainter &painter, const QPainterPath &cap, bool is_large)
{
    painter.setPen(is_large ? QColor(12, 12, 12) : QColor(74, 75, 79));
    painter.setBrush(is_large ? downwards(cap.boundingRect(), {74, 75, 80}, {54, 55, 59})
                              : downwards(cap.boundingRect(), {50, 51, 54}, {31, 32, 34}));
    painter.drawPath(cap);
}

// A lamp by itself lies in a socket, and is brightest in its middle.
void paint_lamp(QPainter &below, QPainter &above, const QRectF &lamp)
{
    const double radius = lamp.width() / 2;
    QRadialGradient socket(lamp.center(), radius * 1.45), core(lamp.center(), radius);
    socket.setStops(
        {{0.72, QColor(0, 0, 0, 210)}, {0.9, QColor(255, 255, 255, 22)}, {1, QColor(255, 255, 255, 0)}});
    core.setStops({{0, QColor(255, 255, 255, 150)}, {0.55, QColor(255, 255, 255, 0)},
        {0.75, QColor(0, 0, 0, 0)}, {1, QColor(0, 0, 0, 150)}});
    below.fillRect(lamp.adjusted(-radius, -radius, radius, radius), socket);
    above.fillPath(rounded(lamp, radius), core);
}

// From the caption towards the mouse, then to the button.
void paint_leader(QPainter &painter, const kb_layout_key_c &key, double unit)
{
    const QRectF caption = key.caption, button = key.rect;
    const bool is_left = caption.left() < button.left();
    const QPointF start(is_left ? caption.right() : caption.left(), caption.center().y());
    const QPointF end = key.is_rectangular
        ? QPointF(is_left ? button.left() : button.right(), button.center().y())
        : QPointF(button.center().x(), button.top() + unit * 0.5);
    painter.setPen(QColor(101, 195, 247, 70));
    painter.drawPolyline(QPolygonF({start, start + QPointF(is_left ? 0.5 : -0.5, 0) * unit, end}));
    painter.fillPath(rounded(QRectF(end - QPointF(2, 2), QSizeF(4, 4)), 2), colour::accent);
}

// Smaller until its longest word fits.
void paint_legend(QPainter &painter, QFont font, int pixel_size, const QRectF &room, const QString &text)
{
    const auto fits = [&] {
        return std::ranges::all_of(text.split(' '),
            [&](const QString &word) { return QFontMetrics(font).horizontalAdvance(word) <= room.width(); });
    };
    do
        font.setPixelSize(pixel_size);
    while (--pixel_size >= 6 && !fits());
    painter.setFont(font);
    painter.setPen(QColor(215, 215, 215));
    painter.drawText(room, Qt::AlignCenter | Qt::TextWordWrap, text);
}

// The captions beside a mouse grow outwards into the room that is left, until long names fit.
key_layout with_wide_captions(key_layout layout, double room)
{
    constexpr double most_growth = 4; // on each side
    if (std::ranges::all_of(layout.keys, &QRectF::isNull, &layout_key::caption))
        return layout;
    const double growth = std::clamp((room - layout.size.width()) / 2, 0.0, most_growth);
    layout.size.rwidth() += 2 * growth;
    layout.body.translate(growth, 0);
    for (layout_key &key : layout.keys) {
        if (!key.caption.isNull()) {
            const double shift = key.caption.left() < key.place.left() ? 0 : growth;
            key.caption.adjust(shift, 0, shift + growth, 0);
        }
        key.place.translate(growth, 0);
        key.outline.translate(growth, 0);
    }
    return layout;
}
} // namespace

key_board draw_board(const key_layout &given, const QSize &room, qreal pixel_ratio, const QFont &font)
{
    if (given.size.isEmpty() || room.isEmpty())
        return {};
    const double unit = std::clamp(
        std::min(room.width() / given.size.width(), room.height() / given.size.height()), 8.0, largest_unit);
    const key_layout layout = with_wide_captions(given, room.width() / unit);
    const QSize size = (layout.size * unit).toSize();
    sheet base(size, pixel_ratio), lit(size, pixel_ratio), labels(size, pixel_ratio), glow(size, pixel_ratio);
    sheet legends(QSize(legends_in_row, layout.keys.size() / legends_in_row + 1) * legend_size, pixel_ratio);
    paint_body(base.painter, layout, unit);

    key_board board;
    for (const layout_key &key : layout.caps.isEmpty() ? layout.keys : layout.caps) {
        const kb_layout_key_c placed = place_key(key, board.keys.size(), unit);
        const QPainterPath cap = cap_of(key, placed, unit);
        const bool is_button = key.shape == layout_key::button;
        paint_cap(lit.painter, cap, is_button && !placed.is_rectangular);
        glow.painter.strokePath(cap, QPen(Qt::white, unit * 0.1));

        if (key.shape == layout_key::knob && !layout.body.isEmpty())
            paint_lamp(base.painter, labels.painter, cap.boundingRect());

        const QString label = key.label.isEmpty() && key.usage ? get_usage_key_name(key.usage) : key.label;
        const double inset = unit * 0.1;
        paint_legend(labels.painter, font, qRound(unit * (label.size() > 1 || is_button ? 0.29 : 0.38)),
            QRectF(placed.rect).adjusted(inset, 0, -inset, 0), label);
        const QString name = key.name ? get_ui_text(key.name) : label;
        paint_legend(legends.painter, font, key.name ? 10 : 16, placed.legend - QMargins(5, 0, 5, 0), name);

        if (!placed.caption.isNull()) {
            lit.painter.setPen(colour::line);
            lit.painter.setBrush(colour::raised);
            lit.painter.drawRoundedRect(QRectF(placed.caption).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
            paint_leader(labels.painter, placed, unit);
        }
        board.keys.append(placed);
    }
    if (!layout.caps.isEmpty()) {
        board.keys.clear();
        for (const layout_key &stripe : layout.keys)
            board.keys.append(place_key(stripe, board.keys.size(), unit));
    }
    board.pictures = {base.finish(), lit.finish(), {labels.finish()}, {glow.finish()}, legends.finish()};

    // A key paints only inside its outline: captions and their lines have to be in the base picture.
    QPainter over(&board.pictures.base);
    over.drawImage(0, 0, board.pictures.lit);
    if (!layout.body.isEmpty())
        over.drawImage(0, 0, board.pictures.key_images[0]);
    over.end();
    return board;
}
