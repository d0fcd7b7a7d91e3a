#include "devices/base/device_poll.h"

#include "platform/clock.h"

device_poll::device_poll(monitor_device_c &device)
    : m_device(device)
{
    m_timer.setSingleShot(true);
    m_timer.setTimerType(Qt::PreciseTimer); // others drift off the grid
    m_timer.callOnTimeout([this] {
        start(m_period);
        if (!m_device.is_busy())
            ask_now();
    });
    QObject::connect(&device, &monitor_device_c::leaving, &m_timer, &QTimer::stop);
}

// The point of the grid that is nearest to a period from now.
void device_poll::start(int period)
{
    m_period = period;
    const qint64 now = now_ms();
    const qint64 next = (now + period + period / 2) / period * period;
    m_timer.start(real_ms(int(next - now)));
}

void device_poll::ask_now()
{
    if (!std::exchange(m_is_asking, true))
        m_ask();
}
