#include "utility/lighting/marker_bar.h"

#include "contracts/key_gradient.h"
#include "kit/color_swatch.h"

#include <QMouseEvent>
#include <QPainter>

static constexpr QRect bar(5, 5, 126, 16);
static constexpr QSize marker(10, 26);

marker_bar::marker_bar(const char *name, QWidget *parent)
    : QWidget(parent)
{
    setObjectName(name);
    setFixedSize(136, marker.height());
}

void marker_bar::paint_bar(QPainter &painter, const QGradientStops &stops)
{
    paint_gradient(painter, bar, stops, false);
}

void marker_bar::paint_marker(QPainter &painter, int left, const QColor &color, bool is_highlighted)
{
    paint_gradient(painter, {{left, 0}, marker}, solid_stops(color), is_highlighted);
}

void intensity_bar::show_color(const QColor &color)
{
    m_color = color;
    update();
}

void intensity_bar::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    paint_bar(painter, {{0, Qt::black}, {1, m_color.rgb()}});
    paint_marker(painter, m_color.alpha() * bar.width() / 255, m_color, true);
}

void intensity_bar::mouseMoveEvent(QMouseEvent *event)
{
    if (!(event->buttons() & Qt::LeftButton))
        return;
    const int percent = std::clamp((event->x() - bar.left()) * 100 / bar.width(), 0, 100);
    QColor color = m_color;
    color.setAlpha(percent * 255 / 100);
    emit edited(color);
}

stop_bar::stop_bar(QWidget *parent)
    : marker_bar("wg_gradient_bar", parent)
{
    setMouseTracking(true);
}

void stop_bar::show_stops(const QVector<QColor> &stops, int selected)
{
    m_stops = stops;
    m_selected = selected;
    update();
}

int stop_bar::left_of(int stop) const
{
    const int last = m_stops.size() - 1;
    return last ? stop * (bar.width() / last) + (stop != last) : 1;
}

int stop_bar::stop_at(QPoint point) const
{
    for (int stop = 0; stop < m_stops.size(); ++stop)
        if (QRect({left_of(stop), 0}, marker).contains(point))
            return stop;
    return -1;
}

void stop_bar::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    paint_bar(painter, spread_evenly(m_stops));
    for (int stop = 0; stop < m_stops.size(); ++stop)
        paint_marker(painter, left_of(stop), m_stops[stop], stop == m_selected || stop == m_hovered);
}

void stop_bar::mousePressEvent(QMouseEvent *event)
{
    if (const int stop = stop_at(event->pos()); stop >= 0)
        emit selected(stop);
}

void stop_bar::mouseMoveEvent(QMouseEvent *event)
{
    m_hovered = stop_at(event->pos());
    update();
}

void stop_bar::leaveEvent(QEvent *)
{
    m_hovered = -1;
    update();
}
