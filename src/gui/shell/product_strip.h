#pragma once

#include "kit/fader.h"

#include <QBasicTimer>

// What the strip shows of a product.
struct product_place {
    int type;
    QString name;
    bool is_connected;
    bool needs_update; // of its firmware
    bool has_menu;
};

// Pictures of the products side by side, as many as fit: the user selects one, scrolls, and drags one to the
// place of another. With the keyboard: arrows, Enter, the menu key, and Ctrl with the arrows to move a
// product.
class product_strip final : public QWidget
{
    Q_OBJECT
public:
    explicit product_strip(QWidget *parent = nullptr);

    void show_products(const QVector<product_place> &products, int selected);
    void scroll_places(int count); // negative towards the first
    bool can_scroll(int direction) const;
    QRect get_place(int type) const; // where it is right now; empty for an unknown product

signals:
    void picked(int type);
    void menu_wanted(int type);
    void dropped(int type, int on);
    void scrolled(); // or resized: see can_scroll()

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    void timerEvent(QTimerEvent *event) override;

private:
    int visible_count() const;
    int find_place(const QPoint &point) const; // its index, or -1
    QRect get_place_at(int index) const;
    QRect get_arrow(int index) const;
    void point_at(int index);
    int index_of(int type) const; // or -1
    int get_selected() const; // its index; otherwise the first
    void point_at_selected();
    void show_place(int index);
    void move_by_key(int direction);
    void end_drag();
    void paint_place(QPainter &painter, int index) const;
    void paint_dragged(QPainter &painter) const;
    void paint_edges(QPainter &painter) const;

    QVector<product_place> m_places;
    int m_selected = 0;
    int m_pointed = -1; // by the mouse or the keyboard
    int m_pressed = -1;
    bool m_drags = false;
    QPoint m_pointer;
    QBasicTimer m_hold;
    int m_first = 0; // the first visible place
    fader<double> m_offset{this, 0.0}; // of the scrolled strip
    fader<double> m_light{this, 0.0}; // where the highlight is, in places
};
