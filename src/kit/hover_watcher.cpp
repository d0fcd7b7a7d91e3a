#include "kit/hover_watcher.h"

#include <QEvent>

hover_watcher::hover_watcher(QObject *parent)
    : QObject(parent)
{
    m_delay.setSingleShot(true);
    m_delay.setInterval(800);
    connect(&m_delay, &QTimer::timeout, this, [this] {
        m_rested = true;
        emit rested();
    });
}

void hover_watcher::watch(QWidget *anchor)
{
    leave();
    if (m_anchor)
        m_anchor->removeEventFilter(this);
    m_anchor = anchor;
    if (!anchor)
        return;
    anchor->installEventFilter(this);
    connect(anchor, &QObject::destroyed, this, &hover_watcher::leave, Qt::UniqueConnection);
}

bool hover_watcher::eventFilter(QObject *, QEvent *event)
{
    if (event->type() == QEvent::Enter)
        m_delay.start();
    else if (event->type() == QEvent::Leave || event->type() == QEvent::Hide)
        leave();
    return false;
}

void hover_watcher::leave()
{
    m_delay.stop();
    if (std::exchange(m_rested, false))
        emit left();
}
