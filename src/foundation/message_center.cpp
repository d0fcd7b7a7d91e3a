#include "foundation/message_center.h"

void message_center_c::notify_observers(uint id, const QByteArray &payload)
{
    // Observers may come and go during the walk.
    for (int i = 0; i < m_observers.value(id).size(); ++i)
        m_observers.value(id).at(i)->on_msg_notify(id, payload);
}

void message_center_c::add_observer(uint id, msg_observer_i *observer)
{
    if (observer && !m_observers.value(id).contains(observer))
        m_observers[id].append(observer);
}

void message_center_c::remove_observer(uint id, msg_observer_i *observer)
{
    if (m_observers.contains(id))
        m_observers[id].removeOne(observer);
}

void message_center_c::remove_observer_all(msg_observer_i *observer)
{
    for (QList<msg_observer_i *> &observers : m_observers)
        observers.removeOne(observer);
}
