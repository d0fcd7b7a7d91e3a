#pragma once

#include <QWidget>

// A gradient with a handle for each stop. A colour that is dropped on a handle recolours its stop, elsewhere
// it becomes a new one. The inner stops can be moved, and removed with the right button.
class gradient_bar final : public QWidget
{
    Q_OBJECT

public:
    explicit gradient_bar(QWidget *parent);

    const QGradientStops &stops() const { return m_stops; }
    void set_stops(const QGradientStops &stops);
    void set_highlighted(bool is_highlighted);
    bool is_on_gradient(QPoint point) const;

    // While a colour is dragged. Both do nothing outside the widget, or when there is no room for more.
    void preview(const QColor &color, QPoint point);
    void drop(const QColor &color, QPoint point);

signals:
    void clicked();
    void edited();

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void hideEvent(QHideEvent *) override
    {
        m_preview.clear();
        m_moved_stop = -1;
    }

private:
    QRect handle(double position) const;
    int stop_at(QPoint point) const; // -1 for none
    int inner_stop_at(QPoint point) const;
    QGradientStops with_dropped(const QColor &color, QPoint point) const;
    QGradientStops with_moved_stop(QPoint point) const;
    void commit(const QGradientStops &stops);

    QGradientStops m_stops;
    QGradientStops m_preview; // shown in their place during a drag
    int m_moved_stop = -1;
    QPoint m_pointer;
    bool m_is_highlighted = false;
};
