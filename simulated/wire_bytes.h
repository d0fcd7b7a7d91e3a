#pragma once

#include <QByteArray>

#include <numeric>

// Reading and writing reports from the device's side.
namespace wire
{
inline QByteArray hex(const char *text)
{
    return QByteArray::fromHex(text);
}

inline int byte(const QByteArray &report, int at)
{
    return at < report.size() ? quint8(report[at]) : 0;
}

inline qint64 low_first(const QByteArray &report, int at, int size)
{
    return size ? byte(report, at) | low_first(report, at + 1, size - 1) << 8 : 0;
}

inline qint64 high_first(const QByteArray &report, int at, int size)
{
    return size ? high_first(report, at, size - 1) << 8 | byte(report, at + size - 1) : 0;
}

inline QByteArray number(qint64 value, int size) // low byte first
{
    return size ? char(value) + number(value >> 8, size - 1) : QByteArray();
}

inline qint64 sum(const QByteArray &bytes)
{
    return std::accumulate(bytes.begin(), bytes.end(), 0LL, [](qint64 all, quint8 one) { return all + one; });
}

// The last two bytes become the sum of the others.
inline QByteArray ending_in_sum(const QByteArray &record)
{
    return record.chopped(2) + number(sum(record.chopped(2)), 2);
}

// These bytes, then nothing but zeros.
inline bool is_just(const QByteArray &report, const QByteArray &start)
{
    return report == start.leftJustified(report.size(), 0);
}

inline QByteArray bcd_version(int version) // 01 05 for 105
{
    return QByteArray::fromHex(QByteArray::number(version).rightJustified(4, '0'));
}
} // namespace wire
