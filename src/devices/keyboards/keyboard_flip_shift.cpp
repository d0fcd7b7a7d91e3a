#include "devices/keyboards/keyboard_flip_shift.h"

#include "contracts/monitor_device.h"

static QByteArray make_report(quint8 id, bool is_pressed)
{
    const char head[] = {char(id), 16, char(is_pressed)};
    return QByteArray(head, sizeof head).leftJustified(16, 0);
}

static bool send(device_link &device, const QByteArray &report)
{
    return device.set_feature(report) == report_done;
}

keyboard_flip_shift::keyboard_flip_shift(device_worker &worker, quint8 report)
    : m_worker(worker)
    , m_report(report)
    , m_newest(worker, {.gap = 0, .send = send})
{
}

void keyboard_flip_shift::set_pressed(bool is_pressed)
{
    if (std::exchange(m_is_pressed, is_pressed) != is_pressed)
        m_newest.show(make_report(m_report, is_pressed));
}

void keyboard_flip_shift::toggle_lock()
{
    m_worker.run([id = m_report](device_link &device) {
        QByteArray report = make_report(id, false);
        if (!device.get_feature(report))
            return;
        report[3] = char(!report.at(3));
        device.set_feature(report);
    });
}
