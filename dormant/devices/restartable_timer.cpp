#include "dormant/devices/restartable_timer.h"

void restartable_timer::reset_trigger(quint64 key, int period, int count)
{
    if (!m_triggers.contains(key))
        return add_trigger(key, period, count);
    m_triggers[key].remaining = period;
    start();
}

void restartable_timer::restart(int interval)
{
    m_interval = interval;
    for (trigger &waiting : m_triggers)
        waiting.remaining = waiting.period;
    start();
}

void restartable_timer::clear()
{
    m_triggers.clear();
    m_timer.stop();
}
