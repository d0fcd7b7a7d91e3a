#include "devices/base/device_link.h"

#include "contracts/monitor_device.h"
#include "foundation/bytes.h"
#include "foundation/product_registry.h"
#include "hid/hid_requests.h"
#include "platform/clock.h"

namespace
{
constexpr char status_report = 4;
constexpr int most_waiting = 64; // input reports that the system keeps

QByteArray name_of(const report_block &block, int profile)
{
    const bool has_profiles = block.selector || block.profile_at;
    const char name[] = {char(block.report), char(block.selector), char(has_profiles ? profile : 0)};
    return QByteArray(name, sizeof name);
}
} // namespace

bool device_link::open(quint16 vendor_id, quint16 product_id, bool with_input)
{
    m_guard.hold_off_update(global_func_c::get_product_type(product_id));
    if (with_input)
        m_input.reset(open_input_handle(vendor_id, product_id, m_leaving));
    m_control.reset(open_control_handle(vendor_id, product_id, 0, m_leaving));
    m_is_open = m_control && (m_input || !with_input);
    return m_is_open;
}

hid_device *device_link::open_more(
    quint16 vendor_id, quint16 product_id, quint16 usage, quint16 usage_page, int interface_number, int tries)
{
    handle opened(open_handle(vendor_id, product_id, usage, usage_page, interface_number, m_leaving, tries));
    if (!opened)
        return nullptr;
    m_more.push_back(std::move(opened));
    return m_more.back().get();
}

void device_link::close()
{
    m_more.clear();
    m_input.reset();
    m_control.reset();
    m_guard.release();
}

quint8 device_link::set_feature(const QByteArray &report, const report_rules &rules)
{
    return send_feature(report) ? read_status(report, rules) : quint8(report_failed);
}

quint8 device_link::read_status(const QByteArray &report, const report_rules &rules)
{
    return quint8(poll_result(control(), quint8(report[0]), status_report,
        {rules.status_size, rules.status_tries}, [&] { return pause(rules.status_delay); }));
}

bool device_link::send_feature(const QByteArray &report)
{
    return !is_leaving() && send_feature_report_logged(control(), report.constData(), report.size());
}

bool device_link::get_feature(QByteArray &report)
{
    QByteArray answer = report;
    if (is_leaving() || !get_feature_report_logged(control(), answer.data(), answer.size()))
        return false;
    report = answer;
    return true;
}

bool device_link::write(const QByteArray &report)
{
    return control() && !is_leaving() && hid_write(control(), unsigned_data(report), report.size()) > 0;
}

std::optional<QByteArray> device_link::exchange(
    hid_device *source, const std::function<bool()> &send, const matcher &is_answer, int limit, int tries)
{
    for (int tried = 0; tried < tries && source && !is_leaving(); ++tried) {
        if (!send())
            continue;
        const qint64 end = now_ms() + limit;
        for (int late = 0; late < most_waiting; late += now_ms() >= end) { // what is there has come in time
            const QByteArray report = read(source, int(std::max<qint64>(end - now_ms(), 0)));
            if (report.isEmpty())
                break;
            if (is_answer(report))
                return report;
            pass_on(source, report);
        }
    }
    return {};
}

bool device_link::read_record(const report_block &block, int profile, QByteArray &record)
{
    constexpr int most_tries = 3;
    bool is_read = false;
    for (int tries = 0; tries < most_tries && !is_read && !is_leaving(); ++tries) {
        QByteArray answer = block.empty(profile);
        is_read = select_record(block, profile) && get_feature(answer);
        if (is_read)
            record = answer;
    }
    assume_record(block, profile, record);
    if (!is_read)
        note_unread(block, profile);
    return is_read;
}

void device_link::note_unread(const report_block &block, int profile)
{
    note_unread(name_of(block, profile));
}

// Without it the next read would give another record.
bool device_link::select_record(const report_block &block, int profile)
{
    if (!block.selector)
        return true;
    QByteArray select(m_rules.select_size, 0);
    select[0] = status_report;
    select[1] = char(profile);
    select[2] = char(block.selector);
    const quint8 result = set_feature(select);
    return result != report_failed && result != report_busy;
}

bool device_link::write_record(const report_block &block, int profile, const QByteArray &record)
{
    const QByteArray sent = block.as_sent(record, profile);
    return bring(name_of(block, profile), sent, [&] { return set_feature(sent) == report_done; });
}

void device_link::assume_record(const report_block &block, int profile, const QByteArray &record)
{
    assume(name_of(block, profile), block.as_sent(record, profile));
}

void device_link::follow_record(const report_block &block, int profile, const QByteArray &record)
{
    follow(name_of(block, profile), block.as_sent(record, profile));
}

void device_link::forget()
{
    m_held.clear();
    m_unread.clear();
}

void device_link::follow(const QByteArray &name, const QByteArray &content)
{
    if (m_held.count(name))
        assume(name, content);
}

bool device_link::holds(const QByteArray &name, const QByteArray &content) const
{
    const auto held = m_held.find(name);
    return held != m_held.end() && held->second == content;
}

bool device_link::bring(const QByteArray &name, const QByteArray &content, const std::function<bool()> &write)
{
    if (holds(name, content))
        return true;
    if (!is_unread(name))
        m_held.erase(name);
    if (is_unread(name) || !write()) {
        note_miss();
        return false;
    }
    m_held[name] = content;
    return true;
}
