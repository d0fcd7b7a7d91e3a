#include "devices/base/unfinished_writing.h"

#include "contracts/monitor_kernel.h"
#include "devices/base/monitor_device.h"
#include "persistence/stream.h"
#include "platform/clock.h"
#include "platform/hid_bus.h"

#include <QFile>

#include <cstdio>

static QString find_serial_number(quint16 vendor_id, quint16 product_id)
{
    return hid_collections(vendor_id, product_id).value(0).serial_number.value_or(QString());
}

// In one step, as the monitor may be killed meanwhile. It does not wait for the disk, because the device
// waits for its settings.
static void write_note(
    const QString &path, quint16 product_id, const QString &serial_number, const QByteArray &settings)
{
    QFile draft(path + ".new");
    if (!draft.open(QFile::WriteOnly))
        return;
    QDataStream out(&draft);
    out.setVersion(record_stream_version);
    out << product_id << serial_number << settings;
    if (out.status() != QDataStream::Ok || !draft.flush())
        return;
    draft.close();
    std::rename(QFile::encodeName(draft.fileName()).constData(), QFile::encodeName(path).constData());
}

unfinished_writing::unfinished_writing(monitor_device_c &device)
    : m_device(device)
{
    m_refusal.setSingleShot(true);
    m_refusal.setInterval(real_ms(5000));
    m_refusal.callOnTimeout([this] { judge_refusal(); });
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

// What comes while records of the device are unknown holds nothing in their place, and is not noted. An older
// note stays, and waits for a better read.
void unfinished_writing::begin(const QByteArray &settings)
{
    count_anew();
    if (!m_device.has_read_all())
        return;
    m_device.worker().run(
        [path = path(), settings, vendor = m_device.vendor_id(), product = m_device.product_id()](
            device_link &) { write_note(path, product, find_serial_number(vendor, product), settings); });
}

void unfinished_writing::end()
{
    if (!m_device.has_read_all())
        return;
    m_device.worker().run([path = path(), misses = m_misses](device_link &device) {
        if (device.misses() == *misses)
            QFile::remove(path);
    });
    check();
}

void unfinished_writing::check()
{
    m_device.worker().run([misses = m_misses](device_link &device) { return device.misses() == *misses; },
        [this](bool is_whole) {
            m_is_behind = !is_whole;
            if (!is_whole)
                return m_refusal.start();
            m_refusal.stop();
            m_try = attempt::apply;
        });
}

void unfinished_writing::count_anew()
{
    m_refusal.stop();
    m_try = attempt::apply;
    m_device.worker().run([misses = m_misses](device_link &device) { *misses = device.misses(); });
}

void unfinished_writing::judge_refusal()
{
    const std::optional<bool> reaches_unit = m_device.reaches_unit();
    if (reaches_unit == false) // on_return goes on
        return;
    if (reaches_unit && m_try == attempt::apply)
        return write_rest(attempt::repeated);
    if (m_try == attempt::on_return) // until now the user could count on it
        m_device.tell_of_failure();
    forget();
}

void unfinished_writing::on_return()
{
    if (m_is_behind)
        write_rest(attempt::on_return);
}

// The settings as they are now: profile or DPI stage may have changed since the apply.
void unfinished_writing::write_rest(attempt next)
{
    if (!m_device.is_ready() || m_device.is_busy())
        return m_refusal.start();
    count_anew();
    m_device.write_changes();
    m_try = next;
    end();
}

void unfinished_writing::forget()
{
    m_is_behind = false;
    count_anew();
    m_device.worker().run([path = path()](device_link &) { QFile::remove(path); });
}

void unfinished_writing::write_again()
{
    m_is_behind = false;
    count_anew();
    const std::optional<QByteArray> settings = read();
    if (!settings || !m_device.has_read_all())
        return;
    m_device.write_again(*settings);
    end();
}
