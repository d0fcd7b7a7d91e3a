#pragma once

#include "foundation/form_base.h"

// A panel that drops down from the button that opened it. The top strip of the window lies over that button
// and only outlines it; a click there closes the panel, as one outside does.
class anchored_popup : public QWidget, public form_base_c
{
public:
    static constexpr int strip_height = 25;

    explicit anchored_popup(const QString &name);

    // The outline reaches from left to left + width in the strip. The panel stays on the screen, and
    // over a window that is wide enough.
    void open_at(QPoint position, int left, int width);

protected:
    QWidget *body() const { return m_body; }
    void set_body_size(int width, int height) { setFixedSize(width, strip_height + height); }

    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;

private:
    void place();

    QWidget *const m_body;
    QPoint m_position; // the wanted one
    QRect m_anchor; // on the screen
};
