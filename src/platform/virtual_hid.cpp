#include "platform/virtual_hid.h"

#include <QSocketNotifier>

#include <linux/input.h>
#include <linux/uhid.h>

#include <fcntl.h>
#include <unistd.h>

static bool send_event(int file, const uhid_event &event)
{
    return write(file, &event, sizeof event) == sizeof event;
}

template <size_t size> static void put_text(__u8 (&field)[size], const QString &text)
{
    qstrncpy(reinterpret_cast<char *>(field), text.toUtf8(), size);
}

std::unique_ptr<virtual_hid> virtual_hid::create(const virtual_hid_identity &identity,
    const QByteArray &report_descriptor, const virtual_hid_requests &requests)
{
    const int file = open("/dev/uhid", O_RDWR | O_CLOEXEC | O_NONBLOCK);
    if (file < 0)
        return nullptr;
    std::unique_ptr<virtual_hid> device(new virtual_hid(file, requests));

    uhid_event event = {};
    event.type = UHID_CREATE2;
    uhid_create2_req &wanted = event.u.create2;
    put_text(wanted.name, identity.name);
    put_text(wanted.phys, identity.hardware_id);
    put_text(wanted.uniq, identity.serial_number);
    wanted.bus = BUS_VIRTUAL;
    wanted.vendor = identity.vendor_id;
    wanted.product = identity.product_id;
    wanted.version = identity.version;
    wanted.rd_size = qMin<int>(report_descriptor.size(), sizeof wanted.rd_data);
    memcpy(wanted.rd_data, report_descriptor.constData(), wanted.rd_size);
    return send_event(file, event) ? std::move(device) : nullptr;
}

virtual_hid::virtual_hid(int file, const virtual_hid_requests &requests)
    : m_file(file)
    , m_requests(requests)
    , m_notifier(new QSocketNotifier(file, QSocketNotifier::Read))
{
    QObject::connect(m_notifier.get(), &QSocketNotifier::activated, m_notifier.get(), [this] { serve(); });
}

virtual_hid::~virtual_hid()
{
    m_notifier.reset();
    close(m_file); // the system takes the device away
}

bool virtual_hid::send(const QByteArray &report)
{
    uhid_event event = {};
    event.type = UHID_INPUT2;
    event.u.input2.size = qMin<int>(report.size(), sizeof event.u.input2.data);
    memcpy(event.u.input2.data, report.constData(), event.u.input2.size);
    return send_event(m_file, event);
}

void virtual_hid::serve()
{
    uhid_event event = {};
    while (read(m_file, &event, sizeof event) > 0) {
        uhid_event reply = {};
        if (event.type == UHID_OUTPUT && m_requests.output) {
            m_requests.output(QByteArray(reinterpret_cast<char *>(event.u.output.data), event.u.output.size));
        } else if (event.type == UHID_SET_REPORT) {
            const uhid_set_report_req &request = event.u.set_report;
            const QByteArray report(reinterpret_cast<const char *>(request.data), request.size);
            const bool done = request.rtype == UHID_FEATURE_REPORT && m_requests.set_feature
                && m_requests.set_feature(report);
            reply.type = UHID_SET_REPORT_REPLY;
            reply.u.set_report_reply.id = request.id;
            reply.u.set_report_reply.err = done ? 0 : EIO;
            send_event(m_file, reply);
        } else if (event.type == UHID_GET_REPORT) {
            const uhid_get_report_req &request = event.u.get_report;
            QByteArray report;
            if (request.rtype == UHID_FEATURE_REPORT && m_requests.get_feature)
                report = m_requests.get_feature(request.rnum);
            uhid_get_report_reply_req &answer = reply.u.get_report_reply;
            reply.type = UHID_GET_REPORT_REPLY;
            answer.id = request.id;
            answer.err = report.isEmpty() ? EIO : 0;
            answer.size = qMin<int>(report.size(), sizeof answer.data);
            memcpy(answer.data, report.constData(), answer.size);
            send_event(m_file, reply);
        }
    }
}
