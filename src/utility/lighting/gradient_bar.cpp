#include "utility/lighting/gradient_bar.h"

#include "kit/color_swatch.h"

#include <QMouseEvent>
#include <QPainter>

namespace
{
constexpr QRect bar(5, 0, 146, 26);
constexpr QSize handle_size(10, 15);
constexpr int handle_top = 29;
constexpr int most_stops = 11;

// A new stop never takes the place of an end.
void insert(QGradientStops &stops, const QColor &color, int x)
{
    const double position = std::clamp(x - bar.left(), 1, bar.width() - 1) / double(bar.width());
    stops.insert(std::ranges::lower_bound(stops, position, {}, &QGradientStop::first), {position, color});
}
} // namespace

gradient_bar::gradient_bar(QWidget *parent)
    : QWidget(parent)
{
    setObjectName("wg_gradient_rect");
    setAttribute(Qt::WA_Hover);
    setMouseTracking(true);
    setFixedSize(156, 45);
}

void gradient_bar::set_stops(const QGradientStops &stops)
{
    m_stops = stops;
    m_preview.clear();
    update();
}

void gradient_bar::set_highlighted(bool is_highlighted)
{
    m_is_highlighted = is_highlighted;
    update();
}

bool gradient_bar::is_on_gradient(QPoint point) const
{
    return bar.contains(point);
}

QRect gradient_bar::handle(double position) const
{
    return {
        QPoint(int(bar.left() + bar.width() * position) - handle_size.width() / 2, handle_top), handle_size};
}

int gradient_bar::stop_at(QPoint point) const
{
    for (int stop = 0; stop < m_stops.size(); ++stop)
        if (handle(m_stops[stop].first).contains(point))
            return stop;
    return -1;
}

int gradient_bar::inner_stop_at(QPoint point) const
{
    const int stop = stop_at(point);
    return stop > 0 && stop < m_stops.size() - 1 ? stop : -1;
}

QGradientStops gradient_bar::with_dropped(const QColor &color, QPoint point) const
{
    QGradientStops stops = m_stops;
    if (const int stop = stop_at(point); stop >= 0)
        stops[stop].second = color;
    else if (rect().contains(point) && stops.size() < most_stops)
        insert(stops, color, point.x());
    return stops;
}

QGradientStops gradient_bar::with_moved_stop(QPoint point) const
{
    QGradientStops stops = m_stops;
    insert(stops, stops.takeAt(m_moved_stop).second, point.x());
    return stops;
}

void gradient_bar::preview(const QColor &color, QPoint point)
{
    m_preview = with_dropped(color, point);
    m_pointer = point;
    update();
}

void gradient_bar::drop(const QColor &color, QPoint point)
{
    commit(with_dropped(color, point));
}

void gradient_bar::commit(const QGradientStops &stops)
{
    const bool is_new = stops != m_stops;
    set_stops(stops);
    if (is_new)
        emit edited();
}

void gradient_bar::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    const QGradientStops &stops = m_preview.isEmpty() ? m_stops : m_preview;
    paint_gradient(painter, bar, stops, m_is_highlighted || underMouse());
    for (const auto &[position, color] : stops) {
        const QRect place = handle(position);
        painter.drawPixmap(place.topLeft(),
            QPixmap(QString(":/graphics/popup_window/Color_Dropdown_ex/Color-gradient-picker_small%1.png")
                        .arg(place.contains(m_pointer) ? "_active" : "")));
        painter.fillRect(place.adjusted(1, 5, -1, -1), color);
    }
}

void gradient_bar::mousePressEvent(QMouseEvent *event)
{
    m_moved_stop = event->button() == Qt::LeftButton ? inner_stop_at(event->pos()) : -1;
}

void gradient_bar::mouseMoveEvent(QMouseEvent *event)
{
    m_pointer = event->pos();
    if (m_moved_stop >= 0)
        m_preview = with_moved_stop(m_pointer);
    update();
}

void gradient_bar::mouseReleaseEvent(QMouseEvent *event)
{
    const int pointed = inner_stop_at(event->pos());
    if (std::exchange(m_moved_stop, -1) >= 0) {
        if (!m_preview.isEmpty())
            commit(QGradientStops(m_preview));
    } else if (event->button() == Qt::RightButton && pointed >= 0) {
        commit(m_stops.mid(0, pointed) + m_stops.mid(pointed + 1));
    } else if (is_on_gradient(event->pos())) {
        emit clicked();
    }
}
