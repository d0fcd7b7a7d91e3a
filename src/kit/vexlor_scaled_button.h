#pragma once

#include "kit/fader.h"

#include <QPushButton>

// Text and icon in one colour, without a frame. The icon grows under the pointer.
class vexlor_scaled_button_c : public QPushButton
{
    Q_OBJECT
    Q_PROPERTY(QColor HoverColor MEMBER m_hover_color)
    Q_PROPERTY(QColor NormalColor READ get_normal_color WRITE set_normal_color)
    Q_PROPERTY(QColor SelectColor MEMBER m_select_color)
    Q_PROPERTY(double ScaledRate MEMBER m_scaled_rate)
public:
    enum alignment { centre, left, right };

    explicit vexlor_scaled_button_c(QWidget *parent = nullptr);

    void set_hover_color(const QColor &colour) { m_hover_color = colour; }
    void set_select_color(const QColor &colour) { m_select_color = colour; } // pressed or checked
    void set_scaled_rate(double rate) { m_scaled_rate = rate; }
    QColor get_normal_color() const { return m_normal_color; }
    void set_normal_color(const QColor &colour);
    void set_content_alignment(int alignment);

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void enterEvent(QEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    void glide_to(const QColor &colour, double scale);
    const QColor &get_rest_color() const { return isChecked() ? m_select_color : m_normal_color; }

    QColor m_hover_color = Qt::white;
    QColor m_normal_color{255, 255, 255, 204};
    QColor m_select_color = Qt::white;
    double m_scaled_rate = 1;
    int m_alignment = centre;
    fader<QColor> m_color{this, m_normal_color};
    fader<double> m_scale{this, 1.0};
};

// The shape of an icon in one colour.
QImage tint_icon(const QPixmap &icon, const QColor &colour);
