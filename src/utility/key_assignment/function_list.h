#pragma once

#include "utility/key_assignment/function_entry.h"

#include <QTreeWidget>

using entry_test = std::function<bool(const function_entry &)>;

// The functions that the user drags onto keys, in groups that fold. With the keys he chooses one for the key
// that is selected.
class function_list final : public QTreeWidget
{
    Q_OBJECT
public:
    function_list();

    void show_groups(const QVector<function_group_entries> &groups); // those that were open stay so
    void search(const QString &text);
    void set_used(const entry_test &which, bool used);
    void set_available(const entry_test &which, bool available);
    bool is_dragging() const { return m_is_dragging; }

    static bool every(const function_entry &) { return true; }

signals:
    void pointed_at(const QVector<function_entry> &entries); // one, those of a group, or none
    void chosen(const function_entry &entry);
    void timers_wanted();
    void group_removal_wanted(const QString &name);
    void drag_ended();

protected:
    bool event(QEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override { mousePressEvent(event); }
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *) override { m_pressed.reset(); }
    void wheelEvent(QWheelEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    void contextMenuEvent(QContextMenuEvent *event) override;
    bool viewportEvent(QEvent *event) override;
    void drawRow(
        QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const override;

private:
    struct row;

    row *row_at(const QPoint &point) const;
    void each_entry(const entry_test &which, const std::function<void(row &)> &action);
    void point_at(row *pointed);
    void point_at_focus();
    bool open(row &one); // false: it is a function for a key
    void drag(function_entry entry);
    void paint_entry(QPainter &painter, const row &shown, const QRect &place) const;
    void paint_group(QPainter &painter, const row &shown, const QRect &place) const;

    QString m_search;
    row *m_pointed = nullptr;
    std::optional<function_entry> m_pressed;
    QPoint m_press_point;
    bool m_is_dragging = false;
};
