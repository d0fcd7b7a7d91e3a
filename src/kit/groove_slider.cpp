#include "kit/groove_slider.h"

#include "kit/colours.h"
#include "kit/sharp_pictures.h"

#include <QFocusEvent>
#include <QMouseEvent>
#include <QPainter>

groove_slider::groove_slider(Qt::Orientation orientation)
    : m_orientation(orientation)
{
    setFocusPolicy(Qt::StrongFocus);
    QFont font("EurostileHea");
    font.setPixelSize(12);
    font.setKerning(false);
    setFont(font);
}

void groove_slider::show_value(int value)
{
    m_value = m_scale.clamp(value);
    update();
}

void groove_slider::set_interactive(bool interactive)
{
    m_interactive = interactive;
    setFocusPolicy(interactive ? Qt::StrongFocus : Qt::NoFocus);
    update();
}

void groove_slider::relayout()
{
    place_groove();
    update();
}

void groove_slider::resizeEvent(QResizeEvent *)
{
    place_groove();
}

// The user

bool groove_slider::event(QEvent *event)
{
    if (event->type() == QEvent::UngrabMouse)
        m_dragging = false;
    return QWidget::event(event);
}

void groove_slider::mousePressEvent(QMouseEvent *event)
{
    const QPoint position = event->pos();
    const QRect reach = m_groove.adjusted(-m_reach, -m_reach, m_reach, m_reach);
    const bool within_reach = reach.contains(position) || handle_rect().contains(position);
    emit pressed(within_reach);
    if (!m_interactive || !within_reach)
        return;

    m_dragging = true;
    m_focus_visible = false;
    m_grip = handle_rect().contains(position) ? distance(position) - distance(m_value) : 0;
    follow(position);
}

void groove_slider::mouseMoveEvent(QMouseEvent *event)
{
    if (m_dragging && m_interactive)
        follow(event->pos());
}

void groove_slider::mouseReleaseEvent(QMouseEvent *)
{
    m_dragging = false;
    emit released();
}

void groove_slider::follow(const QPoint &position)
{
    take(m_scale.value(double(distance(position) - m_grip - 1) / std::max(1, length() - 2)));
}

void groove_slider::keyPressEvent(QKeyEvent *event)
{
    const int page = std::max(m_scale.step(), (m_scale.maximum() - m_scale.minimum()) / 10);
    const QMap<int, int> targets = {
        {Qt::Key_Left, m_value - m_scale.step()},
        {Qt::Key_Down, m_value - m_scale.step()},
        {Qt::Key_Right, m_value + m_scale.step()},
        {Qt::Key_Up, m_value + m_scale.step()},
        {Qt::Key_PageDown, m_value - page},
        {Qt::Key_PageUp, m_value + page},
        {Qt::Key_Home, m_scale.minimum()},
        {Qt::Key_End, m_scale.maximum()},
    };
    const auto target = targets.find(event->key());
    if (target == targets.end() || !m_interactive)
        return QWidget::keyPressEvent(event);
    m_focus_visible = true;
    take(*target);
}

void groove_slider::focusInEvent(QFocusEvent *event)
{
    m_focus_visible = event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason;
    update();
}

void groove_slider::take(int value)
{
    const int before = std::exchange(m_value, choose(value));
    update();
    emit moved();
    if (m_value != before)
        emit edited(m_value);
}

// Where things lie

int groove_slider::distance(int value) const
{
    return 1 + int(m_scale.place(value) * std::max(0, length() - 2));
}

int groove_slider::distance(const QPoint &position) const
{
    return is_upright() ? m_groove.bottom() - position.y() : position.x() - m_groove.left();
}

QRect groove_slider::part(int from, int to) const
{
    if (is_upright())
        return {m_groove.left() + 1, m_groove.bottom() + 1 - to, m_groove.width() - 2, to - from};
    return {m_groove.left() + from, m_groove.top() + 1, to - from, m_groove.height() - 2};
}

QRect groove_slider::handle_rect() const
{
    QRect handle(QPoint(), get_shown_size(m_handle));
    const int along = distance(m_value);
    handle.moveCenter(is_upright() ? QPoint(m_groove.center().x(), m_groove.bottom() - along)
                                   : QPoint(m_groove.left() + along, m_groove.center().y()));
    return handle;
}

// The picture

void groove_slider::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    paint_groove(painter);
    paint_fill(painter);
    paint_marks(painter);
    if (hasFocus() && m_focus_visible)
        paint_focus(painter);
    painter.drawPixmap(handle_rect(), m_handle);
}

void groove_slider::paint_groove(QPainter &painter) const
{
    painter.fillRect(m_groove, QColor(9, 9, 9));
    painter.fillRect(m_groove.adjusted(1, 1, -1, -1), QColor(19, 19, 19));
    painter.fillRect(QRect(m_groove.bottomLeft(), m_groove.bottomRight()), QColor(75, 74, 74));
}

void groove_slider::paint_fill(QPainter &painter) const
{
    const auto fill = [&](int from, int to, const QColor &start, const QColor &end) {
        const QRect area = part(from, to);
        QLinearGradient gradient = is_upright() ? QLinearGradient(area.bottomLeft(), area.topLeft())
                                                : QLinearGradient(area.topLeft(), area.topRight());
        gradient.setColorAt(0, start);
        gradient.setColorAt(1, end);
        painter.fillRect(area, gradient);
    };
    const int value = distance(m_value);
    if (!m_interactive || !isEnabled())
        return painter.fillRect(part(1, m_hides_disabled_value ? length() - 1 : value), m_disabled_fill);
    if (!m_critical || m_value < m_critical_value)
        return fill(1, value, m_fill[0], m_fill[1]);
    const int critical = distance(m_critical_value);
    fill(1, critical, m_critical_fill[0], m_critical_fill[1]);
    fill(critical, value, m_critical_fill[1], m_critical_fill[2]);
    painter.fillRect(part(critical, critical + 1), QColor(76, 74, 75));
}

void groove_slider::paint_marks(QPainter &painter) const
{
    const QColor tick_color(75, 74, 74);
    const QFontMetrics metrics(font());
    for (auto mark = m_marks.begin(); mark != m_marks.end(); ++mark) {
        const int along = distance(mark.key());
        const bool at_the_end = along <= 1 || along >= length() - 1;
        if (m_ticks_visible && m_tick_gap < 0 && !at_the_end)
            painter.fillRect(part(along, along + 1), tick_color);
        if (m_ticks_visible && m_tick_gap >= 0) {
            const int x =
                m_ticks_right ? m_groove.right() + m_tick_gap + 1 : m_groove.left() - m_tick_gap - 7;
            painter.fillRect(x, m_groove.bottom() - along, 8, 1, tick_color);
        }
        if (m_captions_visible && !mark->isEmpty()) {
            const int width = metrics.horizontalAdvance(*mark);
            const int x = std::clamp(m_groove.left() + along - width / 2, m_groove.left(),
                std::max(m_groove.left(), m_groove.right() + 1 - width));
            painter.setPen(m_caption_color);
            painter.drawText(x, m_caption_top + metrics.ascent(), *mark);
        }
    }
}

void groove_slider::paint_focus(QPainter &painter) const
{
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(colour::accent);
    painter.drawRoundedRect(QRectF(m_groove).adjusted(-2.5, -2.5, 2.5, 2.5), 3, 3);
    painter.setRenderHint(QPainter::Antialiasing, false);
}
