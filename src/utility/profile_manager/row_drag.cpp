#include "utility/profile_manager/row_drag.h"

#include "kit/colours.h"

#include <QApplication>
#include <QLabel>
#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>

static QPixmap make_drag_picture(QWidget &row)
{
    const QPixmap whole = row.grab();
    QPixmap picture = whole;
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setOpacity(150 / 255.0);
    painter.drawPixmap(0, 0, whole);
    painter.setOpacity(50 / 255.0);
    painter.fillRect(row.rect(), colour::accent);
    return picture;
}

row_drag::row_drag(profile_list &on_device, profile_list &stored, rule place_for)
    : m_on_device(on_device)
    , m_stored(stored)
    , m_place_for(std::move(place_for))
{
    for (profile_list *list : {&on_device, &stored})
        connect(
            list, &profile_list::row_made, this, [this](profile_row *row) { row->installEventFilter(this); });
    m_scrolling.setInterval(20);
    connect(&m_scrolling, &QTimer::timeout, this, &row_drag::scroll_at_edge);
}

bool row_drag::eventFilter(QObject *watched, QEvent *event)
{
    const QEvent::Type type = event->type();
    if (type != QEvent::MouseButtonPress && type != QEvent::MouseMove && type != QEvent::MouseButtonRelease)
        return false;
    auto &row = *static_cast<profile_row *>(watched);
    const auto &mouse = *static_cast<QMouseEvent *>(event);
    if (type == QEvent::MouseButtonPress) {
        cancel();
        row.setFocus(); // ends the editing of a name
        if (mouse.button() == Qt::LeftButton)
            m_dragged = row.profile();
        m_grip = mouse.pos();
    } else if (!m_dragged.kernel || row.profile() != m_dragged) {
        cancel();
    } else if (type == QEvent::MouseMove) {
        follow(row, mouse.globalPos());
    } else {
        const auto [profile, target, place] = std::tuple(m_dragged, m_target, m_place);
        cancel();
        if (target)
            emit dropped(profile, target == &m_on_device, place);
    }
    return true;
}

void row_drag::follow(profile_row &row, const QPoint &global)
{
    if (!m_picture) {
        if (m_is_locked
            || (row.mapFromGlobal(global) - m_grip).manhattanLength() < QApplication::startDragDistance())
            return;
        const QPixmap picture = make_drag_picture(row);
        m_picture = new QLabel(row.window());
        m_picture->setAttribute(Qt::WA_TransparentForMouseEvents);
        m_picture->setPixmap(picture);
        m_picture->resize(row.size());
        m_picture->show();
        QApplication::setOverrideCursor(Qt::ClosedHandCursor);
        m_scrolling.start();
    }
    m_pointer = global;
    m_picture->move(
        row.mapTo(row.window(), QPoint()).x(), (row.window()->mapFromGlobal(global) - m_grip).y());
    aim();
}

void row_drag::aim()
{
    m_target = nullptr;
    bool is_welcome = false;
    for (profile_list *list : {&m_on_device, &m_stored}) {
        const drop_place kind = m_place_for(m_dragged, list == &m_on_device);
        const int place = list->find_place(m_pointer, kind);
        list->mark_place(place, kind);
        if (place >= 0) {
            m_target = list;
            m_place = place;
            is_welcome = kind != drop_place::none;
        }
    }
    QApplication::changeOverrideCursor(is_welcome ? Qt::ClosedHandCursor : Qt::ForbiddenCursor);
}

void row_drag::scroll_at_edge()
{
    constexpr int edge = 12, step = 8;
    if (m_target != &m_stored)
        return;
    const int y = m_stored.mapFromGlobal(m_pointer).y();
    QScrollBar *bar = m_stored.verticalScrollBar();
    bar->setValue(bar->value() + (y < edge ? -step : y > m_stored.height() - edge ? step : 0));
    aim();
}

void row_drag::cancel()
{
    if (m_picture)
        QApplication::restoreOverrideCursor();
    delete m_picture;
    m_scrolling.stop();
    m_dragged = {};
    m_target = nullptr;
    m_on_device.mark_place(-1);
    m_stored.mark_place(-1);
}
