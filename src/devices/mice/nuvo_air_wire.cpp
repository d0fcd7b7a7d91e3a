#include "devices/mice/nuvo_air_wire.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "hid/hid_requests.h"

#include <QDebug>

namespace
{
enum request_class : quint8 { begin_access = 0x80, end_access, transfer };
enum { color_code = 0x0C, reset_code = 0x10, pair_code };
enum { sum_at = 9, packet_size_at, header_size };
constexpr int report_size = 64, longest_payload = 58;
constexpr int most_tries = 5;
constexpr int gap = 10; // ms after every report

quint8 sum_of(const QByteArray &bytes)
{
    return quint8(byte_sum(bytes.constData(), bytes.size()));
}

QByteArray make_request(request_class kind, bool is_relayed, const QByteArray &payload = {})
{
    const char head[] = {char(kind), char(payload.size()), 0, is_relayed};
    const QByteArray content = QByteArray(head, sizeof head) + payload;
    return (QByteArray(1, 3) + char(sum_of(content)) + content).leftJustified(report_size, 0, true);
}

QByteArray make_header(bool is_write, const nuvo_air_wire::command &block, int size = 0, quint8 sum = 0)
{
    const char header[] = {0x40, is_write, char(block.code), char(block.first), char(block.second), 0, 0,
        char(size), char(size >> 8), char(sum)};
    return {header, sizeof header};
}
} // namespace

// --- single reports ---

// The payload of the reply.
std::optional<QByteArray> nuvo_air_wire::ask(const QByteArray &request, int tries, hid_device *handle)
{
    const QByteArray busy("\xC0\x02");
    const auto data = [](auto &report) { return reinterpret_cast<unsigned char *>(report.data()); };
    handle = handle ? handle : m_device.control();
    for (; handle && tries > 0 && !m_device.is_leaving(); --tries) {
        QByteArray report = request;
        const bool is_read = hid_send_feature_report(handle, data(report), report_size) > 0
            && m_device.pause(gap) && hid_get_feature_report(handle, data(report), report_size) > 0;
        m_device.pause(gap);
        const QByteArray payload = report.mid(5, quint8(report[3]));
        if (is_read && report[1] == request[2] && report[2] == char(0) && payload != busy)
            return payload;
    }
    return {};
}

bool nuvo_air_wire::send(const QByteArray &request)
{
    for (int tries = 0; tries < most_tries; ++tries) {
        const bool is_sent = m_device.send_feature(request);
        if (!m_device.pause(gap) || is_sent)
            return is_sent;
    }
    return false;
}

bool nuvo_air_wire::set_access(bool is_open)
{
    return !m_is_receiver || ask(make_request(is_open ? begin_access : end_access, true), 1);
}

// --- transfers ---

std::optional<QByteArray> nuvo_air_wire::begin(const QByteArray &header)
{
    const auto told = set_access(true) ? ask(make_request(transfer, m_is_receiver, header), 1) : std::nullopt;
    if (!told || told->size() > header_size)
        return {};
    return told->leftJustified(header_size, 0);
}

std::optional<QByteArray> nuvo_air_wire::read(const command &block, int size)
{
    for (int tries = 0; tries < most_tries; ++tries)
        if (const auto data = try_read(block, size))
            return data;
    return {};
}

std::optional<QByteArray> nuvo_air_wire::try_read(const command &block, int size)
{
    const auto header = begin(make_header(false, block, size));
    const int packet_size = header ? quint8(header->at(packet_size_at)) : 0;
    if (!packet_size)
        return {};
    QByteArray data;
    for (int number = 1; data.size() < size && number <= size / packet_size + 1; ++number) {
        const QByteArray wanted = QByteArray(1, char(0x80 | number)).leftJustified(longest_payload, 0);
        const auto packet = ask(make_request(transfer, m_is_receiver, wanted), most_tries);
        if (!packet || packet->isEmpty() || packet->size() > longest_payload)
            break;
        data += packet->mid(1);
    }
    if (data.size() == size && sum_of(data) == quint8(header->at(sum_at)))
        return set_access(false) ? std::optional(data) : std::nullopt;
    qDebug("[NUVO]data packet failed: cmd: %d, read size: %d, sum1: %d, sum2: %d", block.code, data.size(),
        sum_of(data), quint8(header->at(sum_at)));
    return {};
}

bool nuvo_air_wire::write(const command &block, const QByteArray &data)
{
    for (int tries = 0; tries < most_tries; ++tries)
        if (try_write(block, data))
            return true;
    return false;
}

bool nuvo_air_wire::try_write(const command &block, const QByteArray &data)
{
    constexpr char failed = 1;
    const auto header = begin(make_header(true, block, data.size(), sum_of(data)));
    const int packet_size =
        header ? std::min<int>(quint8(header->at(packet_size_at)), longest_payload - 1) : 0;
    if (!header || (!packet_size && !data.isEmpty()))
        return false;
    for (int at = 0, number = 1; at < data.size(); at += packet_size, ++number) {
        const QByteArray packet = char(0x80 | number) + data.mid(at, packet_size);
        const QByteArray request = make_request(transfer, m_is_receiver, packet);
        if (send(request))
            continue;
        QString bytes;
        for (const char byte : request.left(packet.size() + 6))
            bytes += QString("%1 ").arg(quint8(byte));
        qDebug("[NUVO]%s\n[NUVO]write size: %d failed", qPrintable(bytes), at);
        return false;
    }
    const auto result = ask(make_request(transfer, m_is_receiver, "\xC0"), most_tries);
    return result && result->leftJustified(2, 0).at(1) != failed && set_access(false);
}

// --- commands that are a header alone ---

bool nuvo_air_wire::send_color(const QByteArray &red_green_blue)
{
    set_access(true);
    const QByteArray header = make_header(true, {color_code, 1}).replace(4, 3, red_green_blue);
    const bool is_sent = m_device.send_feature(make_request(transfer, m_is_receiver, header));
    if (!is_sent)
        qDebug("[NUVO] write_orva_color failed");
    set_access(false);
    return is_sent;
}

bool nuvo_air_wire::send_reset()
{
    set_access(true);
    const bool is_sent = send(make_request(transfer, m_is_receiver, make_header(true, {reset_code}) + '\0'));
    if (!is_sent)
        qDebug("[NUVO] reset command failed");
    return is_sent;
}

void nuvo_air_wire::pair(int receiver)
{
    const std::unique_ptr<hid_device, void (*)(hid_device *)> other(
        m_is_receiver ? nullptr : open_control_handle(maker_vendor_id, global_func_c::get_pid(receiver)),
        hid_close);
    set_access(true);
    const QByteArray request = make_request(transfer, false, make_header(true, {pair_code}) + '\0');
    if (!(m_is_receiver || other) || !ask(request, most_tries, other.get()))
        qDebug("[NUVO] send_dongle_pair_cmd failed");
    set_access(false);
}
