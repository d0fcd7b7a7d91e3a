#include "devices/headsets/qir_dial.h"

#include "platform/clock.h"

qir_dial::qir_dial(std::function<void(int steps)> on_turn)
    : m_on_turn(std::move(on_turn))
{
    m_rest.setSingleShot(true);
    m_rest.callOnTimeout([this] { tell(); });
}

void qir_dial::click(int direction)
{
    m_steps += direction;
    if (!m_rest.isActive())
        tell();
}

void qir_dial::tell()
{
    if (!m_steps)
        return;
    m_rest.start(real_ms(50));
    m_on_turn(std::exchange(m_steps, 0));
}

int qir_dial::turned_volume(int percent, int steps)
{
    return steps < 0 ? std::max(percent - 4, 0) : percent == 0 ? 10 : std::min(percent + 4, 100);
}

bool qir_dial::turn(const qir::knob &knob, QByteArray &record, int steps)
{
    const double before = knob.value.in(record);
    const double now = std::clamp<double>(before + steps, knob.lowest, knob.highest);
    if (now == before || (knob.on_at >= 0 && !record.at(knob.on_at)))
        return false;
    knob.value.put(record, now);
    return true;
}
