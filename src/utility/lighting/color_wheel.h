#pragma once

#include <QImage>
#include <QWidget>

// A ring of hues to pick from. The square in its middle shows the colour, or offers its shades.
class color_wheel final : public QWidget
{
    Q_OBJECT

public:
    enum middle { shows_color, offers_shades };

    color_wheel(const QString &picture, int square_size, middle kind, QWidget *parent);

    void show_color(const QColor &color); // or the one whose shades are offered
    void hide_cursor();

signals:
    void picked(const QColor &color); // opaque

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *) override { m_is_dragging = false; }

private:
    bool pick(QPoint point);
    QColor shade_at(QPoint point) const;

    const QImage m_ring;
    const middle m_middle;
    QRect m_square;
    QColor m_color = Qt::red;
    QPoint m_cursor;
    QColor m_cursor_color; // invalid until something was picked
    bool m_is_dragging = false;
};
