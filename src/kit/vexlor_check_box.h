#pragma once

#include "kit/fader.h"

#include <QCheckBox>

// A check box whose tick, border and text fade. Colours and size are properties.
class vexlor_check_box_c : public QCheckBox
{
    Q_OBJECT
    Q_PROPERTY(QColor DisabledColor READ get_disabled_color WRITE set_disabled_color)
    Q_PROPERTY(QColor CheckedColor READ get_checked_color WRITE set_checked_color)
    Q_PROPERTY(QColor unCheckedColor READ get_unchecked_color WRITE set_unchecked_color)
    Q_PROPERTY(QColor TextColor READ get_text_color WRITE set_text_color)
    Q_PROPERTY(int boxSize READ get_box_size WRITE set_box_size)
    Q_PROPERTY(int style READ get_box_style WRITE set_box_style)
public:
    explicit vexlor_check_box_c(QWidget *parent = nullptr);
    vexlor_check_box_c(const QString &text, QWidget *parent);

    QColor get_disabled_color() const { return m_disabled_color; }
    QColor get_checked_color() const { return m_checked_color; }
    QColor get_unchecked_color() const { return m_unchecked_color; }
    QColor get_text_color() const { return m_text_color; }
    int get_box_size() const { return m_box_size; }
    int get_box_style() const { return m_box_style; }
    void set_disabled_color(const QColor &colour) { change(m_disabled_color, colour); }
    void set_checked_color(const QColor &colour) { change(m_checked_color, colour); }
    void set_unchecked_color(const QColor &colour) { change(m_unchecked_color, colour); }
    void set_text_color(const QColor &colour) { change(m_text_color, colour); }
    void set_box_size(int size) { change(m_box_size, size); }
    void set_box_style(int style) { change(m_box_style, style); } // 1: the box stands behind the text

    QSize sizeHint() const override;

protected:
    bool hitButton(const QPoint &point) const override { return rect().contains(point); }
    void enterEvent(QEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    template <class Value> void change(Value &member, const Value &value)
    {
        member = value;
        update();
    }

    QColor m_disabled_color{255, 255, 255, 64};
    QColor m_checked_color{117, 56, 255};
    QColor m_unchecked_color = Qt::white;
    QColor m_text_color = Qt::white;
    int m_box_size = 16;
    int m_box_style = 0;
    fader<double> m_tick{this, 0.0}; // 1: checked
    fader<double> m_hover{this, 0.0}; // 1: under the pointer
};
