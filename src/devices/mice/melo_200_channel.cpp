#include "devices/mice/melo_200_channel.h"

#include "devices/base/version_query.h"
#include "devices/mice/melo_200_requests.h"
#include "foundation/log.h"
#include "platform/clock.h"

#include <numeric>

using version_queries::byte_at;
using version_queries::word_at;

namespace
{
constexpr int report_size = 22, packet_size = 16;
constexpr int status_at = 4, busy = 0xE0, complete = 0x41;
constexpr int light_command = 0x33;
} // namespace

QByteArray melo_200_channel::frame(const QByteArray &request)
{
    const QByteArray head = to_bytes({8, request.size() + 1}) + request;
    const char check = std::accumulate(head.begin(), head.end(), '\0', std::bit_xor<char>());
    return (head + check).leftJustified(report_size, 0);
}

melo_200_channel::news melo_200_channel::news_in(const QByteArray &report)
{
    const QByteArray head = report.size() < report_size ? QByteArray() : report.left(4).toHex();
    return head == "07061502" ? news::function
        : head == "07141503"  ? news::buttons
        : head == "07044100"  ? news::charging
                              : news::none;
}

bool melo_200_channel::send(const QByteArray &request)
{
    pass_on_waiting();
    return m_device.send_feature(frame(request));
}

melo_200_channel::answer melo_200_channel::await_reply(const QByteArray &request, int limit)
{
    const QByteArray command = request.left(2);
    return await(
        [&](const QByteArray &report) {
            return report.size() >= report_size && report[0] == 7 && report.mid(2, 2) == command;
        },
        limit);
}

bool melo_200_channel::is_accepted(const QByteArray &request, int limit)
{
    const answer status = send(request) ? await_reply(request, limit) : std::nullopt;
    return status && byte_at(*status, status_at) != busy;
}

melo_200_channel::answer melo_200_channel::ask(const QByteArray &request, const QString &failure)
{
    answer data;
    for (int tried = 0; tried < tries && !data && !has_given_up(); ++tried)
        if (is_accepted(request, 50))
            data = await_reply(request, 50);
    note_end(data.has_value(), failure);
    return data;
}

bool melo_200_channel::write(const QByteArray &request, const QString &failure)
{
    bool is_done = false;
    for (int tried = 0; tried < tries && !is_done && !has_given_up(); ++tried)
        is_done = is_accepted(request, 200);
    return note_end(is_done, failure);
}

melo_200_channel::answer melo_200_channel::read_block(const QByteArray &request, const QString &failure)
{
    answer data;
    for (int tried = 0; tried < tries && !data && !has_given_up(); ++tried)
        if (is_accepted(request, 50))
            data = read_packets(request);
    note_end(data.has_value(), failure);
    return data;
}

// The size stands behind the bytes that name the block.
melo_200_channel::answer melo_200_channel::read_packets(const QByteArray &request)
{
    const answer head = await_reply(to_bytes({request[0], 0x81}), 50);
    const int size = head ? word_at(*head, 2 + request.size()) : 0;
    QByteArray data;
    for (quint8 number = 0; data.size() < size; ++number) {
        const answer packet = await(
            [number](const QByteArray &report) {
                const int length = byte_at(report, 1) - 4;
                return byte_at(report, 0) == 7 && length > 0 && length <= packet_size
                    && byte_at(report, 4) == number && byte_at(report, 2) != light_command
                    && news_in(report) == news::none;
            },
            50);
        if (!packet)
            return {};
        data += packet->mid(5, byte_at(*packet, 1) - 4);
    }
    return size ? answer(data) : std::nullopt;
}

bool melo_200_channel::write_block(const QByteArray &request, const QByteArray &data, const QString &failure)
{
    const QByteArray header = request + to_bytes({data.size(), data.size() >> 8});
    int cost = 1;
    for (int tried = 0; tried < tries && cost && !has_given_up(); tried += cost)
        cost = is_accepted(header, 100) && m_device.pause(1) ? write_packets(request[0], data) : 1;
    return note_end(!cost, failure);
}

int melo_200_channel::write_packets(char command, const QByteArray &data)
{
    int status = 0;
    for (int at = 0; at < data.size(); at += packet_size) {
        const QByteArray packet = to_bytes({command, 0, at / packet_size}) + data.mid(at, packet_size);
        if (!send(packet))
            return 2;
        const answer reply = await_reply(packet, 100);
        if (!reply)
            return 1;
        if (status = byte_at(*reply, status_at); status == busy)
            return 2;
    }
    return status == complete ? 0 : 1;
}

// The mouse answers twice: that it has begun, and how each of its parts came out.
bool melo_200_channel::reset()
{
    const QByteArray request = melo_200::make_request(melo_200::reset_mouse) + "Reset";
    const qint64 begun = now_ms();
    const answer status = send(request) ? await_reply(request, 7000) : std::nullopt;
    if (!status || byte_at(*status, status_at) != complete)
        return false;
    int at = 4;
    if (const answer results = await_reply(request, 8000))
        for (const char *part :
            {"DPI reset result    ", "Button reset result ", "LED reset result    ", "Sensor reset result "})
            write_log(part + QString::number(byte_at(*results, at++)));
    pause_until(begun + 4000);
    return true;
}
