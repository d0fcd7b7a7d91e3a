#pragma once

#include <QStyledItemDelegate>

// Draws the rows of the macro tree, and gives their names a field for typing.
class macro_row_painter final : public QStyledItemDelegate
{
public:
    enum kind { group_row, add_row, macro_row };
    enum role { kind_role = Qt::UserRole, id_role, ticked_role, open_role };

    using QStyledItemDelegate::QStyledItemDelegate;

    static QRect tick_area(const QRect &row);
    static QRect name_area(const QRect &area, const QModelIndex &row);

    QSize sizeHint(const QStyleOptionViewItem &, const QModelIndex &row) const override;
    void paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &row) const override;
    QWidget *createEditor(
        QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &row) const override;
    void updateEditorGeometry(
        QWidget *editor, const QStyleOptionViewItem &option, const QModelIndex &row) const override;
};
