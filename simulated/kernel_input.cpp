#include "simulated/kernel_input.h"

#include "foundation/bytes.h"
#include "simulated/system.h"

#include <linux/hidraw.h>
#include <linux/uinput.h>

#include <sys/ioctl.h>

static QByteArray bytes_of(const void *record, int size)
{
    return QByteArray(static_cast<const char *>(record), size);
}

// --- uhid ---

simulated_uhid::simulated_uhid()
{
    m_server.add_node(simulated_system::instance().node_file("uhid"),
        [this](const node_request &request, const QByteArray &data) { return serve(request, data); });
    m_server.start();
}

simulated_uhid::~simulated_uhid()
{
    m_server.stop();
    while (!m_devices.empty())
        destroy(m_devices.begin()->first);
}

node_reply simulated_uhid::serve(const node_request &request, const QByteArray &data)
{
    if (request.kind == node_closed)
        destroy(request.reader);
    if (request.kind != node_written)
        return {};

    uhid_event event = {};
    memcpy(&event, data.constData(), qMin<size_t>(data.size(), sizeof event));
    if (event.type == UHID_CREATE2) {
        create(request.reader, event.u.create2);
    } else if (event.type == UHID_DESTROY) {
        destroy(request.reader);
    } else {
        const std::lock_guard lock(m_mutex);
        const auto found = m_devices.find(request.reader);
        if (found == m_devices.end())
            return {-1, EINVAL, {}};
        if (event.type == UHID_INPUT2) {
            const QByteArray report = bytes_of(event.u.input2.data, event.u.input2.size);
            m_reports.append(report);
            found->second->server.send(0, report);
            found->second->typist.take(report);
        } else {
            found->second->reply = event;
            m_replied.notify_all();
        }
    }
    return {data.size(), 0, {}};
}

void simulated_uhid::create(int reader, const uhid_create2_req &wanted)
{
    const auto made = std::make_shared<device>();
    made->ids = {quint16(wanted.vendor), quint16(wanted.product)};
    made->descriptor = bytes_of(wanted.rd_data, wanted.rd_size);
    {
        const std::lock_guard lock(m_mutex);
        m_devices[reader] = made;
    }
    made->places = add_hid_node(made->server, {}, int(wanted.bus), made->ids,
        reinterpret_cast<const char *>(wanted.name), reinterpret_cast<const char *>(wanted.phys),
        made->descriptor, [=, this](const node_request &request, const QByteArray &data) {
            const auto known = describe_hid_node(request, int(wanted.bus), made->ids, made->descriptor);
            return known ? *known : transfer(reader, request, data);
        }).places;
    made->server.start();
}

void simulated_uhid::destroy(int reader)
{
    std::shared_ptr<device> gone;
    {
        const std::lock_guard lock(m_mutex);
        if (const auto found = m_devices.find(reader); found != m_devices.end()) {
            gone = found->second;
            m_devices.erase(found);
        }
    }
    if (!gone)
        return;
    m_replied.notify_all();
    gone->server.stop();
    while (!gone->places.isEmpty())
        simulated_system::instance().remove(gone->places.takeLast());
}

// What another program does with the device's node becomes an event for the program that made it.
node_reply simulated_uhid::transfer(int reader, const node_request &request, const QByteArray &data)
{
    uhid_event event = {};
    if (request.kind == node_written || _IOC_NR(request.command) == _IOC_NR(HIDIOCSOUTPUT(0))) {
        event.type = UHID_OUTPUT;
        event.u.output.size = data.size();
        event.u.output.rtype = UHID_OUTPUT_REPORT;
        memcpy(event.u.output.data, data.constData(), data.size());
        m_server.send(0, raw_bytes(event), reader);
        return {data.size(), 0, {}}; // the kernel does not wait here
    }
    if (_IOC_NR(request.command) == _IOC_NR(HIDIOCSFEATURE(0))) {
        event.type = UHID_SET_REPORT;
        event.u.set_report.rnum = data[0];
        event.u.set_report.rtype = UHID_FEATURE_REPORT;
        event.u.set_report.size = data.size();
        memcpy(event.u.set_report.data, data.constData(), data.size());
        const auto reply = ask(reader, event);
        return reply && !reply->u.set_report_reply.err ? node_reply{data.size(), 0, {}}
                                                       : node_reply{-1, EIO, {}};
    }
    event.type = UHID_GET_REPORT;
    event.u.get_report.rnum = data[0];
    event.u.get_report.rtype =
        _IOC_NR(request.command) == _IOC_NR(HIDIOCGFEATURE(0)) ? UHID_FEATURE_REPORT : UHID_INPUT_REPORT;
    const auto reply = ask(reader, event);
    if (!reply || reply->u.get_report_reply.err)
        return {-1, EIO, {}};
    const QByteArray report = bytes_of(reply->u.get_report_reply.data, reply->u.get_report_reply.size);
    return {report.size(), 0, report};
}

std::optional<uhid_event> simulated_uhid::ask(int reader, uhid_event event)
{
    std::unique_lock lock(m_mutex);
    const std::shared_ptr<device> asked = m_devices[reader];
    if (!asked)
        return std::nullopt;
    asked->reply.reset();
    m_server.send(0, raw_bytes(event), reader);
    m_replied.wait_for(
        lock, std::chrono::seconds(5), [&] { return asked->reply || !m_devices.contains(reader); });
    return asked->reply;
}

QVector<QByteArray> simulated_uhid::reports() const
{
    const std::lock_guard lock(m_mutex);
    return m_reports;
}

// --- uinput ---

simulated_uinput::simulated_uinput()
{
    m_server.add_node(simulated_system::instance().node_file("uinput"),
        [this](const node_request &request, const QByteArray &data) { return serve(request, data); });
    m_server.start();
}

node_reply simulated_uinput::serve(const node_request &request, const QByteArray &data)
{
    const std::lock_guard lock(m_mutex);
    if (request.kind == node_written) {
        for (int at = 0; at + int(sizeof(input_event)) <= data.size(); at += sizeof(input_event)) {
            input_event written;
            memcpy(&written, data.constData() + at, sizeof written);
            if (written.type != EV_SYN)
                m_events.append({written.type, written.code, written.value});
        }
        return {data.size(), 0, {}};
    }
    if (request.command == UI_DEV_CREATE)
        ++m_devices;
    if (request.command == UI_DEV_DESTROY)
        --m_devices;
    if (request.command == UI_BEGIN_FF_UPLOAD) {
        uinput_ff_upload upload = {};
        memcpy(&upload, data.constData(), qMin<size_t>(data.size(), sizeof upload));
        upload.effect.type = FF_RUMBLE;
        upload.effect.u.rumble = {m_strong, m_weak};
        return {0, 0, raw_bytes(upload)};
    }
    return {};
}

QVector<simulated_uinput::event> simulated_uinput::events() const
{
    const std::lock_guard lock(m_mutex);
    return m_events;
}

int simulated_uinput::device_count() const
{
    const std::lock_guard lock(m_mutex);
    return m_devices;
}

void simulated_uinput::vibrate(quint16 strong, quint16 weak)
{
    {
        const std::lock_guard lock(m_mutex);
        m_strong = strong;
        m_weak = weak;
    }
    const input_event upload = {{}, EV_UINPUT, UI_FF_UPLOAD, 1};
    const input_event play = {{}, EV_FF, 0, 1};
    m_server.send(0, raw_bytes(upload));
    m_server.send(0, raw_bytes(play));
}
