#pragma once

#include <QImage>
#include <QWidget>

// A square window on a picture, which the user drags and zooms beneath it.
class picture_window final : public QWidget
{
    Q_OBJECT
public:
    static constexpr int side = 180;
    static constexpr int most_zoom = 500, own_size = 250, zoom_step = 6; // fifty levels double the size

    picture_window();

    void show_picture(const QImage &picture); // by its middle; null for none
    bool is_empty() const { return m_picture.isNull(); }
    QPixmap cut_out() const; // what it shows

    int zoom() const { return m_zoom; }
    void set_zoom(int level);

signals:
    void changed();

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;

private:
    double scale() const;
    void look_at(const QPointF &point);

    QImage m_picture;
    QPointF m_center; // the point of the picture in the middle of the window
    int m_zoom = own_size;
    QPoint m_grip;
};
