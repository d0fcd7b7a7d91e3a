#include "devices/base/numbered_reports.h"

#include "contracts/ipc.h"
#include "devices/base/monitor_device.h"
#include "foundation/log.h"

void write_records(device_worker &worker, const device_record_list &records)
{
    for (const device_record &record : records)
        worker.write([record](device_link &device) {
            device.write_record(record.block, record.profile, record.bytes);
        });
}

void assume_records(device_worker &worker, const device_record_list &records)
{
    worker.run([records](device_link &device) {
        for (const device_record &record : records)
            device.assume_record(record.block, record.profile, record.bytes);
    });
}

void follow_record(device_worker &worker, const device_record &record)
{
    if (worker.is_writing())
        return write_records(worker, {record});
    worker.run(
        [record](device_link &device) { device.follow_record(record.block, record.profile, record.bytes); });
}

// --- the profile in use ---

QByteArray profile_report::bytes() const
{
    const auto [report, size, current, count] = m_device.state().m_profile;
    if (m_form == three_bytes)
        return QByteArray(1, char(report)) + char(3) + char(count << 4 | current);
    return QByteArray(1, char(report)) + char(size) + char(current) + char(count);
}

void profile_report::read()
{
    m_device.worker().run(
        [report = bytes()](device_link &device) mutable {
            if (!device.get_feature(report))
                device.note_unread("profile");
            device.assume("profile", report);
            return report;
        },
        [this](const QByteArray &report) {
            const int current = m_form == three_bytes ? report[2] & 0x0F : quint8(report[2]);
            const int count = m_form == three_bytes ? quint8(report[2]) >> 4 : quint8(report[3]);
            profile_setting_t &profile = m_device.state().m_profile;
            profile.current = quint8(current < profile_count ? current : 0);
            profile.count = quint8(std::min(count, profile_count));
        });
}

void profile_report::write()
{
    m_device.worker().run([report = bytes()](device_link &device) {
        device.bring("profile", report, [&] { return device.set_feature(report) == report_done; });
    });
}

void profile_report::follow_switch(bool from_device)
{
    if (from_device)
        m_device.worker().run([report = bytes()](device_link &device) { device.assume("profile", report); });
    else
        write();
}

// --- the driver status ---

driver_status::driver_status(monitor_device_c &device, quint8 report)
    : m_device(device)
    , m_report(report)
{
    device.on_command(CSC_ACTIVATE_DEVICE, [this](const QByteArray &) { switch_device(true); });
    device.on_command(CSC_DEACTIVATE_DEVICE, [this](const QByteArray &) { switch_device(false); });
}

QByteArray driver_status::report(quint8 status) const
{
    return QByteArray(1, char(m_report)) + char(m_second_byte) + char(status);
}

void driver_status::activate(bool active)
{
    write_log(QString("%1 void monitor_device_c::activate_driver_status = %2.")
                  .arg(m_device.product_type())
                  .arg(active));
    m_is_known = active;
    m_device.worker().run([report = report(active)](device_link &device) {
        device.set_feature(report);
        write_log("Send AP activate status finish.");
    });
    if (active && m_device.query_interface(parl_device_i::iid)) {
        write_log("Send device information to Vexlor Parl.");
        m_device.tell_partners();
    }
}

void driver_status::set_second_byte(quint8 value)
{
    if (std::exchange(m_second_byte, value) != value && m_is_known)
        m_device.worker().run(set_features({report(1)}));
}

void driver_status::switch_device(bool is_on)
{
    m_device.state().m_is_active = is_on;
    m_device.worker().run(set_features({report(is_on ? 0 : 0x10)}));
}

QVector<QByteArray> driver_status::farewell_reports() const
{
    return m_is_known ? QVector<QByteArray>{report(0)} : QVector<QByteArray>();
}
