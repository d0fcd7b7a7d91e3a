#include "gui/shell/window_edges.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QWidget>
#include <QWindow>

#include <utility>

static constexpr int edge_width = 5;

window_edges::window_edges(QWidget *window)
    : QObject(window)
    , m_window(window)
{
    window->winId();
    window->windowHandle()->installEventFilter(this); // before any widget gets the event
}

bool window_edges::eventFilter(QObject *, QEvent *event)
{
    switch (event->type()) {
    case QEvent::MouseMove: {
        const auto *move = static_cast<QMouseEvent *>(event);
        if (m_grip && move->buttons() == Qt::LeftButton) {
            show_cursor({}); // the desktop shows its own until the user lets go
            return m_window->windowHandle()->startSystemResize(std::exchange(m_grip, {}));
        }
        show_cursor(move->buttons() ? Qt::Edges() : get_edges(move->pos()));
        return false;
    }
    case QEvent::MouseButtonPress: {
        const auto *press = static_cast<QMouseEvent *>(event);
        m_grip = press->button() == Qt::LeftButton ? get_edges(press->pos()) : Qt::Edges();
        return bool(m_grip);
    }
    case QEvent::MouseButtonRelease:
        return bool(std::exchange(m_grip, {}));
    case QEvent::Leave:
        show_cursor({});
        return false;
    default:
        return false;
    }
}

Qt::Edges window_edges::get_edges(const QPoint &point) const
{
    if (m_window->windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen))
        return {};
    Qt::Edges edges;
    if (point.x() < edge_width)
        edges |= Qt::LeftEdge;
    else if (point.x() >= m_window->width() - edge_width)
        edges |= Qt::RightEdge;
    if (point.y() < edge_width)
        edges |= Qt::TopEdge;
    else if (point.y() >= m_window->height() - edge_width)
        edges |= Qt::BottomEdge;
    return edges;
}

void window_edges::show_cursor(Qt::Edges edges)
{
    if (edges == m_shown)
        return;
    if (m_shown)
        QGuiApplication::restoreOverrideCursor();
    m_shown = edges;
    const bool left = edges & Qt::LeftEdge, right = edges & Qt::RightEdge;
    const bool top = edges & Qt::TopEdge, bottom = edges & Qt::BottomEdge;
    if (edges)
        QGuiApplication::setOverrideCursor((left && top) || (right && bottom) ? Qt::SizeFDiagCursor
                : (left && bottom) || (right && top)                          ? Qt::SizeBDiagCursor
                : left || right                                               ? Qt::SizeHorCursor
                                                                              : Qt::SizeVerCursor);
}
