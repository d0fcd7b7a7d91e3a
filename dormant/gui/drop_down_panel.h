#pragma once

#include <QAbstractButton>
#include <QPointer>

// A panel that hangs below a button, exactly as wide, with cut lower corners.
class drop_down_panel final : public QWidget
{
public:
    explicit drop_down_panel(QWidget *parent = nullptr);

    void set_anchor(QAbstractButton *anchor) { m_anchor = anchor; }
    void show_below(bool shown);
    void paint_anchor(); // for the anchor's paint event: the look of a drop-down button

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    QPointer<QAbstractButton> m_anchor;
};
