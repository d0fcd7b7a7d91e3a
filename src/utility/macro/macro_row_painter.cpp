#include "utility/macro/macro_row_painter.h"

#include "kit/colours.h"
#include "kit/sharp_pictures.h"
#include "utility/macro/macro_names.h"

#include <QLineEdit>
#include <QPainter>

namespace
{
constexpr struct {
    int height;
    int picture_at; // its middle
    int name_at;
} shapes[] = {{34, 18, 36}, {27, 45, 60}, {25, 45, 60}}; // by kind

int kind_of(const QModelIndex &row)
{
    return row.data(macro_row_painter::kind_role).toInt();
}

QString picture_of(const QModelIndex &row, bool is_hovered)
{
    switch (kind_of(row)) {
    case macro_row_painter::group_row:
        return row.data(macro_row_painter::open_role).toBool() ? "Buttons/arrow_open" : "Buttons/arrow_close";
    case macro_row_painter::add_row:
        return is_hovered ? "Buttons/add_plus_over" : "Buttons/add_plus_normal";
    default:
        return row.siblingAtRow(row.row() + 1).isValid() ? "Branch/branch_more" : "Branch/branch_end";
    }
}

void draw_picture(QPainter &painter, QPoint middle, const QString &name)
{
    draw_around(painter, middle, QPixmap(":/graphics/macro/" + name + ".png"));
}
} // namespace

QRect macro_row_painter::tick_area(const QRect &row)
{
    return row.adjusted(row.width() - 32, 0, 0, 0);
}

QRect macro_row_painter::name_area(const QRect &area, const QModelIndex &row)
{
    const int right = tick_area(area).left();
    return {QPoint(area.left() + shapes[kind_of(row)].name_at, area.top()), QPoint(right, area.bottom())};
}

QSize macro_row_painter::sizeHint(const QStyleOptionViewItem &, const QModelIndex &row) const
{
    return {0, shapes[kind_of(row)].height};
}

void macro_row_painter::paint(
    QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &row) const
{
    const QRect &area = option.rect;
    const int kind = kind_of(row);
    const bool is_ticked = row.data(ticked_role).toBool();
    const bool is_marked = row.data(open_role).toBool() || (kind == group_row && is_ticked);
    const bool is_hovered = option.state & QStyle::State_MouseOver;
    painter->save();
    painter->setClipRect(area);
    painter->setOpacity(option.state & QStyle::State_Enabled ? 1 : 0.4);
    if (is_hovered || is_marked)
        painter->fillRect(area, is_hovered ? colour::raised_hover : colour::raised);
    if (kind == group_row && row.row() > 0)
        painter->fillRect(area.left() + 8, area.top(), area.width() - 16, 1, colour::raised);
    draw_picture(
        *painter, {area.left() + shapes[kind].picture_at, area.center().y()}, picture_of(row, is_hovered));

    const QRect name = name_area(area, row);
    painter->setFont(option.font);
    painter->setPen(is_marked ? colour::accent
            : is_hovered      ? colour::title
            : kind == add_row ? colour::hint
                              : colour::text);
    painter->drawText(name, Qt::AlignVCenter,
        option.fontMetrics.elidedText(row.data().toString(), Qt::ElideRight, name.width()));

    if (kind != add_row) {
        const QString box = kind == group_row ? "Check-Box_" : "Check_box_small_";
        const QString state = is_ticked ? "down" : is_hovered ? "over" : "normal";
        draw_picture(*painter, tick_area(area).center(), "Buttons/Check_Box_small/" + box + state);
    }
    painter->restore();
}

QWidget *macro_row_painter::createEditor(
    QWidget *parent, const QStyleOptionViewItem &option, const QModelIndex &row) const
{
    auto *editor = new QLineEdit(parent);
    editor->setObjectName("edit_name");
    editor->setFont(option.font);
    editor->setMaxLength((kind_of(row) == group_row ? group_naming : macro_naming).most_characters);
    return editor;
}

void macro_row_painter::updateEditorGeometry(
    QWidget *editor, const QStyleOptionViewItem &option, const QModelIndex &row) const
{
    editor->setGeometry(name_area(option.rect, row).adjusted(-8, 1, 0, -1));
}
