#pragma once

#include "kit/fader.h"

#include <QPushButton>

// A pill-shaped outline that lights up under the pointer and fills while it is pressed.
class vexlor_button_c : public QPushButton
{
    Q_OBJECT
    Q_PROPERTY(QColor DisabledColor READ get_disabled_color WRITE set_disabled_color)
    Q_PROPERTY(QColor NormalColor READ get_normal_color WRITE set_normal_color)
    Q_PROPERTY(QColor PressColor READ get_press_color WRITE set_press_color)
    Q_PROPERTY(QColor HoverColor READ get_hover_color WRITE set_hover_color)
    Q_PROPERTY(QColor TextColor READ get_text_color WRITE set_text_color)
    Q_PROPERTY(int style READ get_style WRITE set_style)
    Q_PROPERTY(double IconGap READ get_icon_gap WRITE set_icon_gap)
public:
    enum Style { NO_ICON, LEFT, RIGHT };
    Q_ENUM(Style)

    explicit vexlor_button_c(QWidget *parent = nullptr);
    vexlor_button_c(const QString &text, QWidget *parent);

    QColor get_disabled_color() const { return m_disabled_color; }
    QColor get_normal_color() const { return m_normal_color; }
    QColor get_press_color() const { return m_press_color; }
    QColor get_hover_color() const { return m_hover_color; } // the icon's too
    QColor get_text_color() const { return m_text_color; }
    int get_style() const { return m_style; }
    double get_icon_gap() const { return m_icon_gap; }
    void set_disabled_color(const QColor &colour) { change(m_disabled_color, colour); }
    void set_normal_color(const QColor &colour);
    void set_press_color(const QColor &colour) { change(m_press_color, colour); }
    void set_hover_color(const QColor &colour) { change(m_hover_color, colour); }
    void set_text_color(const QColor &colour) { change(m_text_color, colour); }
    void set_style(int style) { change(m_style, style); }
    void set_icon_gap(double gap) { change(m_icon_gap, gap); }

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void enterEvent(QEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    template <class Value> void change(Value &member, const Value &value)
    {
        member = value;
        update();
    }

    QColor m_disabled_color = Qt::white;
    QColor m_normal_color{255, 255, 255, 64};
    QColor m_press_color = Qt::white;
    QColor m_hover_color = Qt::white;
    QColor m_text_color = Qt::white;
    int m_style = NO_ICON;
    double m_icon_gap = 16;
    fader<QColor> m_outline{this, m_normal_color};
    fader<int> m_press_alpha{this, 0};
};
