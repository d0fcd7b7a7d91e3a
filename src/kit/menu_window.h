#pragma once

#include "foundation/form_base.h"
#include "kit/menu_model.h"

#include <QTimer>

class QAbstractButton;
class QLineEdit;
class QScrollArea;

// The window of a menu: one row for each entry. Sub-menus open beside their row when the pointer rests
// there, or with the keys. The first menu closes when another window becomes active, the others with it.
class menu_window : public QWidget, public form_base_c
{
public:
    menu_window(menu_c *menu, bool searches);

    void open_at(QPoint global);
    void open_over(QAbstractButton *button); // its text stays above the entries
    void take_keys_of(QWidget *row); // of the menu above, which keeps the focus
    void close_tree();
    bool is_hovered(); // sub-menus count

    void drop_entry(menu_item_i *item);
    void set_header_style(QFont::Style style) { m_header_style = style; }

protected:
    bool event(QEvent *event) override;
    bool eventFilter(QObject *row, QEvent *event) override;
    void showEvent(QShowEvent *) override { m_menu->notify_shown(); }
    void hideEvent(QHideEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    struct row {
        QWidget *widget;
        menu_item_i *item;
    };

    void open(QPoint global);
    void show_entries(const QList<menu_item_i *> &entries, int room);
    QWidget *find_row(menu_item_i *item) const;
    int get_natural_width() const;
    int get_top() const; // where the entries begin
    int get_room_below() const; // from the top of the menu to the end of the screen
    void enter_row(menu_item_i *item);
    void open_child();
    void open_child_beside(QWidget *row, QWidget *opener);
    bool follow_key(const row &chosen, int key);
    bool pass_on(const QKeyEvent &event); // from that row to the one that is chosen here
    void close_child();

    menu_c *m_menu;
    QScrollArea *m_scroll;
    QWidget *m_entries;
    QLineEdit *m_search = nullptr;
    QVector<row> m_rows;
    QPoint m_corner; // on the screen; Qt's own idea of it can be stale after closing and opening again
    QPointer<QAbstractButton> m_button;
    QPointer<QWidget> m_key_source;
    QFont::Style m_header_style = QFont::StyleNormal;
    menu_item_i *m_hovered = nullptr;
    QTimer m_open_child;
    QTimer m_leave;
};

// All entries below a menu whose text contains the given one, sub-menus before their own entries.
QList<menu_item_i *> find_entries(menu_i *menu, const QString &text);

// The height of the entries with the gaps between them; invisible ones do not count.
int get_content_height(const QList<menu_item_i *> &entries);

// Keeps a menu on the screen. A sub-menu without room at the right goes to the left of its parent.
QPoint place_menu(QPoint wanted, QSize size, const QRect &screen, int parent_width);
