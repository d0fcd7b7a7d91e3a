#pragma once

#include <QPainterPath>
#include <QWidget>

// A speech bubble: a rounded body with an arrow on one edge. What is laid out on it lies inside the frame.
// As in a dialog, Return presses the button that has the focus.
class callout : public QWidget
{
public:
    enum edge { top, left, bottom };
    static constexpr int centred = -1;

    // The arrow keeps its distance from the right (on the left edge, from the bottom), or stays centred.
    explicit callout(edge arrow_edge, int arrow_distance = centred, QWidget *parent = nullptr);

    // The tip of the arrow touches the point, and the bubble stays on the screen. Where it has no room below
    // the point, it stands above the target, which ends there.
    void point_at(QPoint global, int target_height = 0);

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    void put_arrow(edge where);
    QPainterPath get_outline() const;
    int length() const { return m_edge == left ? height() : width(); }
    int usual_tip() const { return m_distance == centred ? length() / 2 : length() - m_distance; }

    const edge m_usual_edge;
    edge m_edge;
    int m_distance;
    int m_shift = 0; // of the arrow, where the screen ends
};
