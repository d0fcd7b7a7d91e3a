#include "kit/anchored_popup.h"

#include "kit/colours.h"
#include "kit/sharp_pictures.h"
#include "kit/style.h"
#include "kit/windows.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPainter>
#include <QPainterPath>
#include <QScreen>

anchored_popup::anchored_popup(const QString &name)
    : m_body(new QWidget(this))
{
    setObjectName(name);
    make_frameless(this, Qt::Popup);
    m_body->setObjectName("wg_center");
    m_body->setAttribute(Qt::WA_StyledBackground);
    set_look(m_body, "popup");
}

void anchored_popup::open_at(QPoint position, int left, int width)
{
    m_position = position;
    m_anchor = {position + QPoint(left, 0), QSize(width, strip_height)};
    place();
    show();
}

void anchored_popup::place()
{
    m_body->setGeometry(rect().adjusted(0, strip_height, 0, 0));
    QPoint position = m_position;
    if (const QScreen *screen = QGuiApplication::screenAt(m_anchor.center())) {
        QRect room = screen->availableGeometry();
        if (const QWidget *window = QApplication::activeWindow(); window && window->width() >= width()) {
            room.setLeft(std::max(room.left(), window->x()));
            room.setRight(std::min(room.right(), window->geometry().right()));
        }
        position.setX(std::max(room.left(), std::min(position.x(), room.right() + 1 - width())));
        if (position.y() + height() > room.bottom() + 1) // it opens upward then
            position.setY(std::max(room.top() - strip_height, position.y() - height()));
    }
    move(position);

    const QRect anchor = m_anchor.translated(-position);
    QPainterPath shape;
    shape.addRoundedRect(m_body->geometry(), 8, 8);
    if (anchor.top() == 0) {
        shape.addRect(anchor.adjusted(1, 1, 0, 0));
        shape.addRect(anchor.adjusted(1, 1, -1, -1));
    }
    cut_out(this, shape);
    if (mask().isEmpty()) // clicks beside the anchor belong to what is seen there
        setMask(QRegion(m_body->geometry()) | anchor);
}

void anchored_popup::resizeEvent(QResizeEvent *)
{
    place();
}

void anchored_popup::paintEvent(QPaintEvent *)
{
    const QRect anchor = m_anchor.translated(-pos());
    if (anchor.top() != 0)
        return;
    QPainter painter(this);
    draw_frame(painter, anchor, colour::accent);
}

void anchored_popup::mousePressEvent(QMouseEvent *event)
{
    if (!m_body->geometry().contains(event->pos()))
        close();
}
