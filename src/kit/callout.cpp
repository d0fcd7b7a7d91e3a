#include "kit/callout.h"

#include "kit/colours.h"
#include "kit/windows.h"
#include "platform/desktop.h"

#include <QKeyEvent>
#include <QPainter>

static constexpr int frame = 11;
static constexpr int arrow_height = 9;
static constexpr int arrow_width = 18;
static constexpr int radius = 6;

callout::callout(edge arrow_edge, int arrow_distance, QWidget *parent)
    : QWidget(parent)
    , m_usual_edge(arrow_edge)
    , m_distance(arrow_distance)
{
    put_arrow(arrow_edge);
}

void callout::put_arrow(edge where)
{
    m_edge = where;
    setContentsMargins(frame + (m_edge == left ? arrow_height : 0),
        frame + (m_edge == top ? arrow_height : 0), frame, frame + (m_edge == bottom ? arrow_height : 0));
}

void callout::point_at(QPoint global, int target_height)
{
    const QRect screen = get_free_screen_area(global);
    const bool has_room = m_usual_edge != top || global.y() + height() <= screen.bottom() + 1;
    put_arrow(has_room ? m_usual_edge : bottom);
    if (!has_room)
        global.ry() -= target_height;
    QPoint corner = m_edge == left ? global - QPoint(0, usual_tip())
        : m_edge == top            ? global - QPoint(usual_tip(), 0)
                                   : global - QPoint(usual_tip(), height());
    const QPoint wanted = corner;
    if (m_edge == left)
        corner.setY(qBound(screen.top(), corner.y(), qMax(screen.top(), screen.bottom() - height())));
    else
        corner.setX(qBound(screen.left(), corner.x(), qMax(screen.left(), screen.right() - width())));
    m_shift = m_edge == left ? wanted.y() - corner.y() : wanted.x() - corner.x();
    move(corner);
    cut_out(this, get_outline());
    update();
}

void callout::keyPressEvent(QKeyEvent *event)
{
    if (!press_button_by_key(*this, *event))
        QWidget::keyPressEvent(event);
}

void callout::resizeEvent(QResizeEvent *)
{
    if (isWindow())
        cut_out(this, get_outline());
}

// The outline in the coordinates of a bubble whose arrow points up.
static QPainterPath make_outline(QSizeF size, qreal tip)
{
    QPainterPath body;
    body.addRoundedRect(
        QRectF(0.5, arrow_height + 0.5, size.width() - 1, size.height() - arrow_height - 1), radius, radius);
    tip = qBound(qreal(radius + arrow_width / 2), tip, size.width() - radius - arrow_width / 2);
    QPainterPath arrow;
    arrow.addPolygon(QPolygonF({{tip - arrow_width / 2, arrow_height + 2.0}, {tip, 0.5},
        {tip + arrow_width / 2, arrow_height + 2.0}, {tip - arrow_width / 2, arrow_height + 2.0}}));
    return body.united(arrow);
}

QPainterPath callout::get_outline() const
{
    QTransform turn; // to the edge that carries the arrow
    if (m_edge == left)
        turn = QTransform(0, 1, 1, 0, 0, 0);
    else if (m_edge == bottom)
        turn = QTransform(1, 0, 0, -1, 0, height());
    const QSizeF size = m_edge == left ? QSizeF(height(), width()) : QSizeF(width(), height());
    return turn.map(make_outline(size, usual_tip() + m_shift));
}

void callout::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(colour::line_hover);
    QLinearGradient fill(0, 0, 0, height());
    fill.setColorAt(0, colour::popup_top);
    fill.setColorAt(1, colour::popup_bottom);
    painter.setBrush(fill);
    painter.drawPath(get_outline());
}
