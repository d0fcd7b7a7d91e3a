#include "simulated/desk/device_view.h"

#include "kit/colours.h"
#include "platform/keys.h"

#include <QMouseEvent>
#include <QPainter>
#include <QPainterPath>

namespace
{
constexpr QSizeF room(376, 150);
constexpr double largest_unit = 19, margin = 6;

QPainterPath rounded(const QRectF &place, double radius)
{
    QPainterPath path;
    path.addRoundedRect(place, radius, radius);
    return path;
}

QPainterPath outline_of(const QPolygonF &polygon)
{
    QPainterPath path;
    path.addPolygon(polygon);
    path.closeSubpath();
    return path;
}

QPainterPath outline_of(const layout_key &key)
{
    if (!key.outline.isEmpty())
        return outline_of(key.outline);
    const QRectF cap = key.place.adjusted(0.05, 0.05, -0.05, -0.05);
    return rounded(cap, key.shape == layout_key::knob ? cap.height() / 2 : 0.15);
}

QPainterPath outline_of(const device_look &look)
{
    const QRectF body = look.body();
    switch (look.shape) {
    case device_look::mouse:
        return look.layout.body.isEmpty() ? rounded(body, 1) : outline_of(look.layout.body);
    case device_look::headset: {
        const QPainterPath band = rounded({0.8, 0, 6.4, 7}, 3.2) - rounded({1.4, 0.6, 5.2, 7}, 2.6);
        return (band - rounded({0, 5, 8, 3}, 0)) + rounded({0, 3.8, 2.2, 4.2}, 1)
            + rounded({5.8, 3.8, 2.2, 4.2}, 1);
    }
    case device_look::microphone:
        return rounded({0.7, 0, 2.6, 5.8}, 1.3) + rounded({1.7, 5, 0.6, 2.6}, 0)
            + rounded({0, 7.3, 4, 0.7}, 0.3);
    case device_look::receiver:
        return rounded({0, 0, 3.4, 2}, 0.4) + rounded({3, 0.3, 2, 1.4}, 0.1);
    default:
        return rounded(body.adjusted(-0.15, -0.15, 0.15, 0.15), 0.4);
    }
}
} // namespace

device_view::device_view(const device_look &look)
    : m_look(look)
{
    QRectF whole = look.body();
    for (layout_key &key : m_look.layout.keys) {
        whole |= key.place;
        if (key.label.isEmpty() && key.usage)
            key.label = get_usage_key_name(key.usage); // too slow for each frame of the lights
    }
    const double unit =
        std::min({largest_unit, room.width() / whole.width(), room.height() / whole.height()});
    m_to_view = QTransform::fromTranslate(margin, margin).scale(unit, unit).translate(-whole.x(), -whole.y());
    setFixedSize((whole.size() * unit + QSizeF(2 * margin, 2 * margin)).toSize());
}

void device_view::show_lights(const QVector<QColor> &lights)
{
    if (std::exchange(m_lights, lights) != lights)
        update();
}

void device_view::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(colour::line_hover);
    painter.setBrush(colour::well);
    painter.drawPath(m_to_view.map(outline_of(m_look)));
    QFont small = font();
    small.setPixelSize(7);
    painter.setFont(small);
    for (const layout_key &key : m_look.layout.keys)
        paint_key(painter, key);

    const QRectF body = m_to_view.mapRect(m_look.body());
    for (int i = 0; i < std::min(m_lights.size(), int(m_look.leds.size())); ++i)
        if (const auto &[place, key] = m_look.leds[i]; !key)
            paint_led(painter, body.topLeft() + QPointF(place.x() * body.width(), place.y() * body.height()),
                m_lights[i]);
}

void device_view::paint_key(QPainter &painter, const layout_key &key)
{
    const auto led = std::find_if(m_look.leds.begin(), m_look.leds.end(),
        [&key](const device_look::led &one) { return one.key == key.id; });
    const QColor light =
        led == m_look.leds.end() ? Qt::black : m_lights.value(int(led - m_look.leds.begin()), Qt::black);
    const QColor cap = colour::raised;
    const QColor lit(std::max(cap.red(), light.red()), std::max(cap.green(), light.green()),
        std::max(cap.blue(), light.blue()));
    painter.setPen(m_down.contains(key.id) ? QPen(colour::title, 2) : QPen(colour::line));
    painter.setBrush(lit);
    painter.drawPath(m_to_view.map(outline_of(key)));

    const QRectF place = m_to_view.mapRect(key.place);
    QString label = key.label;
    while (painter.fontMetrics().horizontalAdvance(label) > place.width() - 2 && label.size() > 1)
        label.chop(1);
    painter.setPen(qGray(lit.rgb()) > 120 ? colour::well : colour::text);
    painter.drawText(place, Qt::AlignCenter, label);
}

void device_view::paint_led(QPainter &painter, QPointF place, const QColor &light)
{
    constexpr double core = 3, halo = 13;
    QRadialGradient glow(place, halo);
    glow.setColorAt(0, light);
    glow.setColorAt(1, Qt::black);
    painter.setPen(Qt::NoPen);
    painter.setCompositionMode(QPainter::CompositionMode_Plus);
    painter.setBrush(glow);
    painter.drawEllipse(place, halo, halo);
    painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
    painter.setBrush(light);
    painter.drawEllipse(place, core, core);
}

void device_view::mousePressEvent(QMouseEvent *event)
{
    int id = 0;
    for (const layout_key &key : m_look.layout.keys) // the last lies on top
        if (m_to_view.map(outline_of(key)).contains(event->localPos()))
            id = key.id;
    if (!id)
        return;
    if (event->button() == Qt::LeftButton && !m_down.contains(id))
        m_under_finger = id;
    move_key(id, !m_down.contains(id));
}

void device_view::mouseReleaseEvent(QMouseEvent *)
{
    if (m_under_finger)
        move_key(std::exchange(m_under_finger, 0), false);
}

void device_view::move_key(int id, bool down)
{
    down ? void(m_down.insert(id)) : void(m_down.remove(id));
    emit key_moved(id, down);
    update();
}
