#include "utility/profile_manager/picture_window.h"

#include <QMouseEvent>
#include <QPainter>

#include <cmath>

picture_window::picture_window()
{
    setObjectName("wg_image_contain");
    setFixedSize(side, side);
    setCursor(Qt::OpenHandCursor);
}

double picture_window::scale() const
{
    return std::exp2((m_zoom - own_size) / 50.0);
}

// A large picture begins just filling the window.
void picture_window::show_picture(const QImage &picture)
{
    m_picture = picture;
    const int shorter = std::max(side, std::min(picture.width(), picture.height()));
    m_center = QRectF(picture.rect()).center();
    set_zoom(own_size + int(std::ceil(50 * std::log2(double(side) / shorter))));
}

void picture_window::set_zoom(int level)
{
    m_zoom = std::clamp(level, 0, most_zoom);
    look_at(m_center);
}

// The window stays on the picture; one that is smaller stands in its middle.
void picture_window::look_at(const QPointF &point)
{
    const auto keep_inside = [half = side / scale() / 2](double at, int size) {
        return 2 * half >= size ? size / 2.0 : std::clamp(at, half, size - half);
    };
    m_center = {keep_inside(point.x(), m_picture.width()), keep_inside(point.y(), m_picture.height())};
    update();
    emit changed();
}

QPixmap picture_window::cut_out() const
{
    QPixmap result(side, side);
    result.fill(Qt::black);
    const QPointF half(side / scale() / 2, side / scale() / 2);
    const QRect seen = QRectF(m_center - half, m_center + half).toAlignedRect() & m_picture.rect();
    if (seen.isEmpty())
        return result;
    const QRectF place((seen.topLeft() - m_center + half) * scale(), QSizeF(seen.size()) * scale());
    QPainter(&result).drawImage(place.topLeft(),
        m_picture.copy(seen).scaled(
            place.size().toSize().expandedTo({1, 1}), Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    return result;
}

void picture_window::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.drawPixmap(0, 0, cut_out());
    painter.drawPixmap(rect(), QPixmap(":/graphics/image_editor/Profile_Image_Editor_area.png"));
}

void picture_window::mousePressEvent(QMouseEvent *event)
{
    m_grip = event->pos();
}

void picture_window::mouseMoveEvent(QMouseEvent *event)
{
    look_at(m_center - QPointF(event->pos() - std::exchange(m_grip, event->pos())) / scale());
}

void picture_window::wheelEvent(QWheelEvent *event)
{
    if (event->modifiers())
        return event->ignore();
    set_zoom(m_zoom + (event->angleDelta().y() > 0 ? zoom_step : -zoom_step));
}
