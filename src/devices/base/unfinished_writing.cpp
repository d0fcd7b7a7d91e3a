#include "devices/base/unfinished_writing.h"

#include "contracts/monitor_kernel.h"
#include "devices/base/monitor_device.h"
#include "platform/clock.h"

#include <QFile>

unfinished_writing::unfinished_writing(monitor_device_c &device)
    : m_device(device)
{
    m_refusal.setSingleShot(true);
    m_refusal.setInterval(real_ms(5000));
    m_refusal.callOnTimeout([this] { forget(); });
    QObject::connect(
        &device, &monitor_device_c::apply_started, [this](const QByteArray &settings) { begin(settings); });
    QObject::connect(&device, &monitor_device_c::apply_queued, [this] { end(); });
    QObject::connect(&device, &monitor_device_c::state_read, [this] { write_again(); });
    QObject::connect(&device, &monitor_device_c::was_reset, [this] { forget(); });
}

QString unfinished_writing::path() const
{
    return m_device.settings_path() + ".unfinished";
}

QVector<macro_group_t> *unfinished_writing::macro_list() const
{
    monitor_kernel_i *kernel = m_device.kernel();
    return kernel && !QFile::exists(path()) ? kernel->macro_list() : nullptr;
}

void unfinished_writing::begin(const QByteArray &settings)
{
    m_refusal.stop();
    m_device.worker().run([path = path(), settings, misses = m_misses](device_link &device) {
        *misses = device.misses();
        QFile file(path);
        if (file.open(QFile::WriteOnly))
            file.write(settings);
    });
}

void unfinished_writing::end()
{
    m_device.worker().run(
        [path = path(), misses = m_misses](device_link &device) {
            const bool is_whole = device.misses() == *misses;
            if (is_whole)
                QFile::remove(path);
            return is_whole;
        },
        [this](bool is_whole) {
            if (!is_whole)
                m_refusal.start();
        });
}

void unfinished_writing::forget()
{
    m_device.worker().run([path = path()](device_link &) { QFile::remove(path); });
}

void unfinished_writing::write_again()
{
    QFile file(path());
    if (!file.open(QFile::ReadOnly))
        return;
    m_device.write_again(file.readAll());
    end();
}
