#pragma once

#include "kit/menu_model.h"

#include <QWidget>

#include <memory>

class tool_tip_fm_c;

// How an entry looks in a row of a menu: icon, text, and for a sub-menu an arrow.
class menu_row : public QWidget
{
public:
    menu_row(menu_item_c *item, QWidget *row);
    ~menu_row();

    void set_highlighted(bool on); // beyond hovering: the sub-menu is open
    void discard(); // later: the click that ends the row may still be under way

protected:
    void enterEvent(QEvent *) override;
    void leaveEvent(QEvent *) override { update(); }
    void mousePressEvent(QMouseEvent *) override { }
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    menu_item_c *m_item;
    bool m_has_arrow;
    bool m_highlighted = false;
    std::unique_ptr<tool_tip_fm_c> m_tool_tip;
};
