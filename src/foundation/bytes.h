#pragma once

#include <QDataStream>

#include <cstring>
#include <initializer_list>
#include <type_traits>

// The low byte of each number, which is all that a command has of it.
inline QByteArray to_bytes(std::initializer_list<int> numbers)
{
    QByteArray bytes;
    for (const int number : numbers)
        bytes += char(number);
    return bytes;
}

// A packed record or a number, as it lies in memory.
template <class Record> QByteArray raw_bytes(const Record &record)
{
    static_assert(std::is_trivially_copyable_v<Record> && !std::is_pointer_v<Record>);
    return QByteArray(reinterpret_cast<const char *>(&record), sizeof record);
}

// The same from a stream. A shorter value leaves the end of the record as it was.
template <class Record> QDataStream &read_raw_value(QDataStream &in, Record &record)
{
    static_assert(std::is_trivially_copyable_v<Record> && !std::is_pointer_v<Record>);
    QByteArray bytes;
    in >> bytes;
    memcpy(static_cast<void *>(&record), bytes.constData(), std::min<size_t>(bytes.size(), sizeof record));
    return in;
}

// The bytes as libraries in C take them.
inline const unsigned char *unsigned_data(const QByteArray &bytes)
{
    return reinterpret_cast<const unsigned char *>(bytes.constData());
}
