#include "devices/base/trigger_timer.h"

#include "platform/clock.h"

trigger_timer_c::trigger_timer_c()
{
    QObject::connect(&m_timer, &QTimer::timeout, &m_timer, [this] { on_timer_event(); });
}

void trigger_timer_c::attach(trigger_timer_client_i *client, int interval)
{
    m_client = client;
    m_interval = interval;
}

void trigger_timer_c::start()
{
    m_timer.start(real_ms(m_interval));
}

void trigger_timer_c::add_trigger(quint64 key, int period, int count)
{
    if (!m_triggers.contains(key))
        m_triggers[key] = {period, period, count};
    if (!m_timer.isActive())
        start();
}

void trigger_timer_c::remove_trigger(quint64 key)
{
    m_triggers.remove(key);
}

// Which jobs are due is settled before the first of them runs, and each runs by itself: a job may open a
// dialog, and the ticks go on meanwhile.
void trigger_timer_c::on_timer_event()
{
    QVector<quint64> due;
    for (auto waiting = m_triggers.begin(); waiting != m_triggers.end();) {
        waiting->remaining -= m_interval;
        if (waiting->remaining > 0) {
            ++waiting;
            continue;
        }
        due.append(waiting.key());
        waiting->remaining = waiting->period;
        if (waiting->count > 0 && --waiting->count == 0)
            waiting = m_triggers.erase(waiting);
        else
            ++waiting;
    }
    for (const quint64 key : due)
        QTimer::singleShot(0, &m_timer, [this, key] {
            if (m_client)
                m_client->on_trigger_event(key);
        });
    if (m_triggers.isEmpty())
        m_timer.stop();
}
