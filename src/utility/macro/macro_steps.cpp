#include "utility/macro/macro_steps.h"

#include "foundation/log.h"

static macro_steps::step delay_step(qint64 ms)
{
    return {.delay = int(std::clamp<qint64>(ms, 1, macro_steps::longest_delay))};
}

void macro_steps::load(const QVector<macro_key_info_t> &keys)
{
    m_steps.clear();
    for (const macro_key_info_t &key : keys.mid(0, most_keys)) {
        m_steps.append({.key = key});
        if (key.delay > 0)
            m_steps.append(delay_step(key.delay));
    }
    emit changed();
}

QVector<macro_key_info_t> macro_steps::keys() const
{
    QVector<macro_key_info_t> keys;
    for (const step &step : m_steps) {
        if (!step.is_delay())
            keys.append(step.key);
        if (!keys.isEmpty())
            keys.last().delay = step.delay;
    }
    return keys;
}

bool macro_steps::has_room_for(int keys) const
{
    return count() - std::ranges::count_if(m_steps, &step::is_delay) + keys <= most_keys;
}

void macro_steps::insert_key(int index, quint8 code, macro_key_info_t::action action)
{
    m_steps.insert(index, {.key = {.key_map = code, .key_action = action}});
    emit changed();
    emit inserted(index);
}

void macro_steps::insert_delay(int index, qint64 ms)
{
    m_steps.insert(index, delay_step(ms));
    emit changed();
    emit inserted(index);
}

void macro_steps::set_delay(int index, int ms)
{
    m_steps[index] = delay_step(ms);
    emit changed();
}

void macro_steps::set_all_delays(int ms)
{
    for (int index = 1; index < count(); ++index) {
        if (!is_key(index))
            m_steps[index] = delay_step(ms);
        else if (is_key(index - 1))
            m_steps.insert(index, delay_step(ms));
    }
    emit changed();
}

void macro_steps::remove(int index)
{
    const bool takes_delay = is_key(index) && index + 1 < count() && !is_key(index + 1);
    for (int left = takes_delay ? 2 : 1; left > 0; --left) {
        const step gone = m_steps.takeAt(index);
        write_log(gone.is_delay() ? QString("Macro record: Delete delay %1 ms").arg(gone.delay)
                                  : QString("Macro record: Delete key %1").arg(gone.key.key_map),
            false);
    }
    emit changed();
}
