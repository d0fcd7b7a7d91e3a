#include "devices/keyboards/keyboard_flip_shift.h"

#include "contracts/monitor_device.h"

namespace
{
constexpr quint8 as_it_is = 0xFF;

QByteArray make_report(quint8 id, quint8 state, quint8 lock)
{
    const char head[] = {char(id), 16, char(state), char(lock)};
    return QByteArray(head, sizeof head).leftJustified(16, 0);
}

bool send(device_link &device, const QByteArray &report)
{
    return device.set_feature(report) == report_done;
}
} // namespace

keyboard_flip_shift::keyboard_flip_shift(device_worker &worker, bool tells_lock, quint8 report)
    : m_worker(worker)
    , m_tells_lock(tells_lock)
    , m_report(report)
    , m_newest(worker, {.gap = 0, .send = send})
{
}

void keyboard_flip_shift::set_pressed(bool is_pressed)
{
    const quint8 state = is_pressed;
    if (!m_tells_lock && (state == 0 || m_state != state))
        write(state, as_it_is);
    if (m_tells_lock && std::exchange(m_state, state) != state)
        m_newest.show(make_report(m_report, state, 0));
}

void keyboard_flip_shift::toggle_lock()
{
    if (!m_tells_lock)
        return write(as_it_is, m_lock == 0 || m_lock == as_it_is);
    m_worker.run([id = m_report](device_link &device) {
        QByteArray report = make_report(id, 0, 0);
        if (!device.get_feature(report))
            return;
        report[3] = char(!report.at(3));
        device.set_feature(report);
    });
}

void keyboard_flip_shift::write(quint8 state, quint8 lock)
{
    m_state = state;
    m_lock = lock;
    m_worker.run(set_features({make_report(m_report, state, lock)}));
}
