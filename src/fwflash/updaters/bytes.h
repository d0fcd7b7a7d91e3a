#pragma once

#include "foundation/bytes.h"

// What the reports of boot loaders are built from.

inline QByteArray padded(const QByteArray &start, int size)
{
    return start.leftJustified(size, 0);
}

inline QByteArray little_endian(quint32 number, int size)
{
    QByteArray all;
    for (int i = 0; i < size; ++i)
        all += char(number >> 8 * i);
    return all;
}

inline QByteArray big_endian(quint32 number, int size)
{
    QByteArray all = little_endian(number, size);
    std::reverse(all.begin(), all.end());
    return all;
}

// Little-endian; what lies behind the end counts as 0.
inline quint32 number_at(const QByteArray &all, int at, int size = 1)
{
    quint32 number = 0;
    for (int i = 0; i < size && at + i < all.size(); ++i)
        number |= quint32(quint8(all[at + i])) << 8 * i;
    return number;
}

inline quint32 sum_of(const QByteArray &all)
{
    quint32 sum = 0;
    for (const char byte : all)
        sum += quint8(byte);
    return sum;
}
