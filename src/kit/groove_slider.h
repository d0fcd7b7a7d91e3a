#pragma once

#include "kit/mark_scale.h"

#include <QMap>
#include <QPixmap>
#include <QWidget>

#include <array>
#include <type_traits>

// What every slider of the suite is: a bevelled groove that fills up to the value, marks along it, and
// a handle that follows the mouse and the arrow keys. A derived slider says where its groove lies.
class groove_slider : public QWidget
{
    Q_OBJECT

public:
    explicit groove_slider(Qt::Orientation orientation);

    const mark_scale &scale() const { return m_scale; }
    const QRect &groove() const { return m_groove; }
    int shown_value() const { return m_value; }
    void show_value(int value); // clamped to the range; no signal
    void set_interactive(bool interactive); // false: grey, and the user cannot move it

signals:
    void pressed(bool within_reach); // also when it is not interactive
    void moved(); // the user chose a value, maybe the same again
    void edited(int value); // the user chose another value
    void released();

protected:
    // What the user gets for the value that he points at.
    virtual int choose(int value) const { return m_scale.clamp(m_scale.snap(value)); }
    virtual void place_groove() = 0; // sets m_groove and m_caption_top for the present size

    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;

    bool is_upright() const { return m_orientation == Qt::Vertical; }

    // Changes something that shows.
    template <class Value> void change(Value &member, const std::type_identity_t<Value> &value)
    {
        member = value;
        relayout();
    }
    void relayout();

    // What a derived slider may set. change() shows it.
    mark_scale m_scale;
    QRect m_groove;
    int m_caption_top = 0;
    int m_reach = 12; // how far beside the groove a press still counts
    int m_tick_gap = -1; // from the groove to ticks beside it; negative for ticks inside it
    bool m_ticks_right = false;

    QMap<int, QString> m_marks; // ticks with their captions, which may be empty
    bool m_ticks_visible = true;
    bool m_captions_visible = true;
    QColor m_caption_color{111, 112, 112};

    QPixmap m_handle;
    std::array<QColor, 2> m_fill{QColor(212, 237, 255), QColor(0, 100, 155)};
    std::array<QColor, 3> m_critical_fill{QColor(212, 237, 255), QColor(0, 100, 155), QColor(0, 255, 6)};
    QColor m_disabled_fill{57, 57, 57};
    bool m_hides_disabled_value = false; // the whole groove is grey then
    bool m_critical = false; // from m_critical_value on the fill warns
    int m_critical_value = 80;
    bool m_interactive = true;

private:
    int length() const { return is_upright() ? m_groove.height() : m_groove.width(); }
    int distance(int value) const; // from the start of the groove, in pixels
    int distance(const QPoint &position) const;
    QRect part(int from, int to) const; // of the inside of the groove
    QRect handle_rect() const;

    void follow(const QPoint &position);
    void take(int value);
    void paint_groove(QPainter &painter) const;
    void paint_fill(QPainter &painter) const;
    void paint_marks(QPainter &painter) const;
    void paint_focus(QPainter &painter) const;

    const Qt::Orientation m_orientation;
    int m_value = 50;
    int m_grip = 0; // from the middle of the handle to where the mouse holds it
    bool m_dragging = false;
    bool m_focus_visible = false; // the keyboard brought the focus here
};
