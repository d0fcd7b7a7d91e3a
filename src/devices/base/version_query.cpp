#include "devices/base/version_query.h"

namespace version_queries
{
int byte_at(const QByteArray &answer, int at)
{
    return at < answer.size() ? quint8(answer[at]) : 0;
}

int word_at(const QByteArray &answer, int at)
{
    return byte_at(answer, at) | byte_at(answer, at + 1) << 8;
}

int bcd_at(const QByteArray &answer, int at)
{
    const int value = byte_at(answer, at);
    return std::min(value / 16 * 10 + value % 16, 99);
}

answer_t read_feature(device_link &device, const version_query &query)
{
    QByteArray answer = query.report();
    return device.get_feature(answer) ? answer_t(answer) : std::nullopt;
}

// Older pads and docks answer with two bytes more; they count as a region of their own.
answer_t read_short_or_long(device_link &device, const version_query &query)
{
    for (const auto &[size, region] : {std::pair(3, 0), std::pair(5, 99)}) {
        QByteArray answer = query.head().leftJustified(size, 0);
        if (device.get_feature(answer))
            return answer.leftJustified(5, 0) + char(region);
    }
    return {};
}

answer_t output(device_link &device, const version_query &query)
{
    const QByteArray report = query.report();
    return device.exchange(
        device.control(), [&] { return device.write(report); }, [](const QByteArray &) { return true; });
}
} // namespace version_queries
