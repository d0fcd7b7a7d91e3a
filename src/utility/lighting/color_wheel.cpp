#include "utility/lighting/color_wheel.h"

#include "contracts/key_gradient.h"
#include "kit/color_swatch.h"
#include "kit/sharp_pictures.h"

#include <QMouseEvent>
#include <QPainter>

color_wheel::color_wheel(const QString &picture, int square_size, middle kind, QWidget *parent)
    : QWidget(parent)
    , m_ring(picture)
    , m_middle(kind)
    , m_square(0, 0, square_size, square_size)
{
    setObjectName("wg_color_circle");
    setCursor(Qt::CrossCursor);
    setFixedSize(get_shown_size(m_ring));
    m_square.moveCenter(rect().center());
}

void color_wheel::show_color(const QColor &color)
{
    m_color = color;
    update();
}

void color_wheel::hide_cursor()
{
    m_cursor_color = QColor();
    update();
}

void color_wheel::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.drawImage(0, 0, m_ring);
    if (m_middle == shows_color) {
        paint_gradient(painter, m_square, solid_stops(m_color), false);
    } else {
        paint_gradient(painter, m_square, {{0, m_color}, {1, Qt::white}}, false);
        QLinearGradient shadow(m_square.topLeft(), m_square.bottomLeft());
        shadow.setStops({{0, QColor(0, 0, 0, 0)}, {1, Qt::black}});
        painter.fillRect(m_square.adjusted(1, 1, -1, -1), shadow);
    }
    if (!m_cursor_color.isValid())
        return;
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setBrush(m_cursor_color);
    painter.setPen(QPen(Qt::black, 4));
    painter.drawEllipse(m_cursor, 6, 6);
    painter.setPen(QPen(Qt::white, 2));
    painter.drawEllipse(m_cursor, 6, 6);
}

void color_wheel::mousePressEvent(QMouseEvent *event)
{
    m_is_dragging = event->button() == Qt::LeftButton && pick(event->pos());
}

void color_wheel::mouseMoveEvent(QMouseEvent *event)
{
    if (m_is_dragging)
        pick(event->pos());
}

QColor color_wheel::shade_at(QPoint point) const
{
    const QPointF share = QPointF(point - m_square.topLeft()) / (m_square.width() - 1);
    const QColor pale = color_at({{0, m_color}, {1, Qt::white}}, share.x());
    return color_at({{0, pale}, {1, Qt::black}}, share.y());
}

bool color_wheel::pick(QPoint point)
{
    const QPoint pixel = point * m_ring.devicePixelRatio();
    if (m_ring.valid(pixel) && qAlpha(m_ring.pixel(pixel))) {
        m_cursor_color = m_ring.pixelColor(pixel).rgb();
        if (m_middle == offers_shades)
            m_color = m_cursor_color;
    } else if (m_middle == offers_shades && m_square.contains(point)) {
        m_cursor_color = shade_at(point).rgb();
    } else {
        return false;
    }
    m_cursor = point;
    update();
    emit picked(m_cursor_color);
    return true;
}
