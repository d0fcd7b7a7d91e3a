#include "devices/base/unfinished_writing.h"

#include "contracts/monitor_kernel.h"
#include "devices/base/monitor_device.h"
#include "persistence/stream.h"
#include "platform/clock.h"
#include "platform/hid_bus.h"

#include <QFile>

static QString find_serial_number(quint16 vendor_id, quint16 product_id)
{
    return hid_collections(vendor_id, product_id).value(0).serial_number.value_or(QString());
}

unfinished_writing::unfinished_writing(monitor_device_c &device)
    : m_device(device)
{
    m_refusal.setSingleShot(true);
    m_refusal.setInterval(real_ms(5000));
    m_refusal.callOnTimeout([this] { forget(); });
    for (const auto started : {&monitor_device_c::apply_started, &monitor_device_c::update_started})
        QObject::connect(&device, started, [this](const QByteArray &settings) { begin(settings); });
    QObject::connect(&device, &monitor_device_c::apply_queued, [this] { end(); });
    QObject::connect(&device, &monitor_device_c::state_read, [this] { write_again(); });
    QObject::connect(&device, &monitor_device_c::was_reset, [this] { forget(); });
}

QString unfinished_writing::path() const
{
    return m_device.settings_path() + ".unfinished";
}

std::optional<QByteArray> unfinished_writing::read() const
{
    QFile file(path());
    quint16 product_id = 0;
    QString serial_number;
    QByteArray settings;
    if (!file.open(QFile::ReadOnly) || !read_all(file.readAll(), product_id, serial_number, settings))
        return {};
    const bool is_another = product_id == m_device.product_id() && !serial_number.isEmpty()
        && serial_number != find_serial_number(m_device.vendor_id(), m_device.product_id());
    return is_another ? std::nullopt : std::optional(settings);
}

QVector<macro_group_t> *unfinished_writing::macro_list() const
{
    monitor_kernel_i *kernel = m_device.kernel();
    return kernel && !read() ? kernel->macro_list() : nullptr;
}

void unfinished_writing::begin(const QByteArray &settings)
{
    m_refusal.stop();
    m_device.worker().run([path = path(), settings, misses = m_misses, vendor = m_device.vendor_id(),
                              product = m_device.product_id()](device_link &device) {
        *misses = device.misses();
        QFile file(path);
        if (file.open(QFile::WriteOnly))
            file.write(write_all(product, find_serial_number(vendor, product), settings));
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
    const std::optional<QByteArray> settings = read();
    if (!settings)
        return;
    m_device.write_again(*settings);
    end();
}
