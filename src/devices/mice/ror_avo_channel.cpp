#include "devices/mice/ror_avo_channel.h"

#include "devices/base/version_query.h"
#include "foundation/log.h"
#include "platform/clock.h"

#include <QDebug>

using version_queries::byte_at;
using version_queries::word_at;

namespace
{
constexpr int report_size = 64, chunk_size = 60;
constexpr int status_at = 5, accepted = 0xAC, error = 0xFA;

bool is_error(const QByteArray &reply)
{
    return word_at(reply, 2) == 3 && byte_at(reply, status_at) == error;
}

void log_error(const char *text, const QByteArray &reply)
{
    write_log(QString(text).arg(byte_at(reply, 1)).arg(byte_at(reply, 6)));
}

QByteArray data_of(const QByteArray &reply)
{
    return reply.mid(4, byte_at(reply, 2));
}
} // namespace

QByteArray ror_avo_channel::frame(int kind, int command, const QByteArray &data, int page)
{
    return (to_bytes({0, kind, command, data.size(), page}) + data).leftJustified(1 + report_size, 0);
}

bool ror_avo_channel::send(const QByteArray &request, int pause_before)
{
    pause(pause_before);
    pass_on_waiting();
    return m_device.write(request);
}

// However soon the mouse answers, it has the least time for itself.
ror_avo_channel::answer ror_avo_channel::await_reply(const QByteArray &request, int limit, int least)
{
    const qint64 begun = now_ms();
    const QByteArray command = request.mid(1, 2);
    const answer reply = await(
        [&](const QByteArray &report) { return report.size() >= report_size && report.startsWith(command); },
        limit);
    pause_until(begun + least);
    return reply;
}

bool ror_avo_channel::repeat(const std::function<outcome()> &attempt, const QString &failure)
{
    outcome last = outcome::again;
    for (int tried = 0; tried < tries && last != outcome::done && last != outcome::refused && !has_given_up();
         tried += last == outcome::again_at_a_price ? 2 : 1)
        last = attempt();
    return note_end(last == outcome::done, failure);
}

ror_avo_channel::answer ror_avo_channel::get(int command, const QString &failure, const QByteArray &data)
{
    const QByteArray request = frame(question, command, data);
    const answer reply =
        !has_given_up() && send(request, 5) ? await_reply(request, tries * 30, 30) : std::nullopt;
    if (reply && is_error(*reply))
        log_error("[VPA]read_device_cmd %1 failed: %2", *reply);
    return note_end(reply && !is_error(*reply), failure) ? reply : std::nullopt;
}

bool ror_avo_channel::set(int command, const QByteArray &data, const QString &failure, int page)
{
    const QByteArray request = frame(setting, command, data, page);
    return repeat(
        [&, tried = 0]() mutable {
            const answer reply = send(request, 3) ? await_reply(request, tries * 50, 50) : std::nullopt;
            if (!reply) {
                qDebug("[VPA]write_device_cmd failed: %x, Try: %d", command, tried++);
                return outcome::again;
            }
            if (byte_at(*reply, status_at) == accepted)
                return outcome::done;
            log_error("[VPA]write_device_cmd %1 failed: %2", *reply);
            return outcome::refused;
        },
        failure);
}

ror_avo_channel::answer ror_avo_channel::get_macro(int command, const QString &failure)
{
    QByteArray macro;
    return repeat([&] { return get_chunks(command, macro); }, failure) ? answer(macro) : std::nullopt;
}

ror_avo_channel::outcome ror_avo_channel::get_chunks(int command, QByteArray &macro)
{
    constexpr int most_events = 240, event_size = 5;
    const QByteArray request = frame(question, command);
    const answer head = send(request, 1) ? await_reply(request, 100) : std::nullopt;
    if (head && is_error(*head))
        log_error("[VPA]read_device_serial_data cmd %1 failed: %2", *head);
    if (!head || is_error(*head))
        return outcome::again;

    answer chunk = await_reply(request, 30);
    const int count = chunk ? byte_at(*chunk, 4) : 0;
    if (count == 0 || count > most_events)
        return outcome::refused;
    if (word_at(*chunk, 5) != count * event_size) {
        write_log(QString("[VPA] macro length not match %1 %2").arg(count).arg(word_at(*chunk, 5)));
        return outcome::again;
    }
    macro = data_of(*head).leftJustified(chunk_size, 0);
    for (; chunk && !data_of(*chunk).isEmpty(); chunk = await_reply(request, 30))
        if ((macro += data_of(*chunk)).size() >= chunk_size + (count + 1) * event_size)
            return outcome::done;
    return outcome::again;
}

bool ror_avo_channel::set_macro(
    int command, const QByteArray &head, const QByteArray &data, const QString &failure)
{
    return repeat([&] { return set_chunks(command, head, data); }, failure);
}

ror_avo_channel::outcome ror_avo_channel::set_chunks(
    int command, const QByteArray &head, const QByteArray &data)
{
    const QByteArray all = head + data;
    int status = 0;
    for (int number = 0; number * chunk_size < all.size(); ++number) {
        const QByteArray request = frame(
            setting, command, all.mid(number * chunk_size, chunk_size).leftJustified(chunk_size, 0), number);
        if (!send(request, number ? 5 : 3))
            return number ? outcome::again_at_a_price : outcome::again;
        const answer reply = await_reply(request, 70, 25);
        if (!reply)
            return outcome::again;
        if (status = byte_at(*reply, status_at); status == error) {
            log_error(number ? "[VPA] write_device_serial_data %1 failed: %2"
                             : "[VPA]write_device_serial_data cmd %1 failed: %2",
                *reply);
            return outcome::refused;
        }
    }
    return status == accepted ? outcome::done : outcome::again;
}

bool ror_avo_channel::reset()
{
    const QByteArray guard = QByteArray::fromHex("52 45 53 45 54 5A A5 01");
    const QByteArray request = frame(setting, 0x62, guard);
    if (!send(request, 5))
        return qDebug("[VPA]reset failed"), false;
    const answer reply = await_reply(request, 4000, 1000);
    return reply && byte_at(*reply, status_at) == accepted;
}
