#include "keys/mouse_layout.h"

#include <QPainterPath>
#include <QTransform>

// Places are given on a mouse that is 100 wide and 180 long, with its middle at x = 0.

namespace
{
constexpr int first_name = 3360; // the texts follow the order of mouse_part
constexpr double unit = 20;
constexpr QSizeF whole(380, 192);
constexpr QSizeF caption_size(104, 19);

constexpr struct {
    QRectF place;
    const char *label;
} shapes[] = {
    {{-50, -1, 49.4, 92}, ""},
    {{0.6, -1, 49.4, 92}, ""},
    {{-6, 28, 12, 16}, "●"},
    {{-6, 15, 12, 12}, "▲"},
    {{-6, 45, 12, 12}, "▼"},
    {{-18, 30, 11, 12}, "◀"},
    {{7, 30, 11, 12}, "▶"},
    {{-6, 61, 12, 12}, "+"},
    {{-6, 74, 12, 12}, "−"},
    {{-56, 66, 12, 19}, ""},
    {{-56, 87, 12, 19}, ""},
    {{-59, 108, 12, 19}, ""},
    {{44, 66, 12, 19}, ""},
    {{44, 87, 12, 19}, ""},
    {{-46, 16, 11, 24}, ""},
    {{35, 16, 11, 24}, ""},
    {{-69, 70, 11, 15}, "▲"},
    {{-69, 87, 11, 15}, "▼"},
    {{-18, 67, 11, 13}, "◀"},
    {{7, 67, 11, 13}, "▶"},
};

QPainterPath body()
{
    QPainterPath half;
    half.moveTo(0, 0);
    half.cubicTo(33, 0, 47, 6, 47, 34);
    half.cubicTo(47, 58, 45, 58, 45, 82);
    half.cubicTo(45, 104, 50, 106, 50, 126);
    half.cubicTo(50, 160, 26, 180, 0, 180);
    half.connectPath(QTransform::fromScale(-1, 1).map(half).toReversed());
    return half;
}

// Finely enough for a large picture.
QPolygonF to_polygon(const QPainterPath &path)
{
    constexpr double fine = 8;
    return QTransform::fromScale(1 / fine, 1 / fine)
        .map(path.toFillPolygon(QTransform::fromScale(fine, fine)));
}

layout_key make_button(mouse_part button)
{
    const int index = int(button);
    layout_key key{.shape = layout_key::button};
    if (const int on_plate = index - int(mouse_part::plate); on_plate >= 0) {
        key.place = {-37.0 + on_plate % 4 * 19, 100.0 + on_plate / 4 * 19, 17, 17};
        key.label = QString::number(on_plate + 1);
        key.section = key_section::thumb_keys;
        return key;
    }
    key.place = shapes[index].place;
    key.label = QString::fromUtf8(shapes[index].label);
    key.name = first_name + index;
    if (button <= mouse_part::right) {
        key.outline = to_polygon(body()).intersected(key.place);
        key.place = key.outline.boundingRect();
    }
    return key;
}

// In two columns, each in the order in which its buttons lie. Those in the middle go where there is more
// room.
void place_captions(QVector<layout_key> &keys)
{
    QVector<layout_key *> columns[2];
    for (const bool middle : {false, true})
        for (layout_key &key : keys)
            if (const double x = key.place.center().x(); key.name && (x == 0) == middle)
                columns[middle ? columns[1].size() <= columns[0].size() : x > 0].append(&key);

    for (int side = 0; side < 2; ++side) {
        QVector<layout_key *> &column = columns[side];
        std::ranges::stable_sort(column, {}, [](const layout_key *key) { return key->place.top(); });
        const double step = std::min(caption_size.height() + 6, 184.0 / std::max(1, column.size()));
        const double x = side ? whole.width() / 2 - caption_size.width() - 2 : 2 - whole.width() / 2;
        for (int row = 0; row < column.size(); ++row)
            column[row]->caption = {QPointF(x, row * step), caption_size};
    }
}
} // namespace

key_layout mouse_layout(std::span<const mouse_part> buttons)
{
    key_layout layout{.size = whole / unit};
    for (const mouse_part button : buttons) {
        layout.keys.append(make_button(button));
        layout.keys.last().id = layout.keys.size();
    }
    place_captions(layout.keys);

    const QTransform to_units = QTransform::fromScale(1 / unit, 1 / unit).translate(whole.width() / 2, 6);
    layout.body = to_units.map(to_polygon(body()));
    for (layout_key &key : layout.keys) {
        key.place = to_units.mapRect(key.place);
        key.outline = to_units.map(key.outline);
        key.caption = key.caption.isNull() ? QRectF() : to_units.mapRect(key.caption);
    }
    return layout;
}
