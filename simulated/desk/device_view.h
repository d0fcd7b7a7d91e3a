#pragma once

#include "simulated/device_look.h"

#include <QWidget>

// A device seen from above, with its lights where they are. Its keys can be pressed; the right mouse button
// holds one down until it is clicked again.
class device_view : public QWidget
{
    Q_OBJECT
public:
    explicit device_view(const device_look &look);
    void show_lights(const QVector<QColor> &lights);

signals:
    void key_moved(int id, bool down);

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    void paint_key(QPainter &painter, const layout_key &key);
    void paint_led(QPainter &painter, QPointF place, const QColor &light);
    void move_key(int id, bool down);

    device_look m_look;
    QTransform m_to_view;
    QVector<QColor> m_lights;
    QSet<int> m_down;
    int m_under_finger = 0;
};
