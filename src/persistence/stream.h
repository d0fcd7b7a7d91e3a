#pragma once

#include <QDataStream>
#include <QList>
#include <QMap>
#include <QPixmap>
#include <QStringList>
#include <QVector>

#include <tuple>
#include <type_traits>

// How the suite's values travel in settings, files and messages: put() writes a value, get() reads it.
// A record (a packed structure of fixed size) is its length and its bytes; lists and maps are a count
// and their elements, in any depth; everything that Qt can stream itself goes Qt's way.
//
//     QByteArray bytes = write_all(records, timers);
//     if (!read_all(bytes, records, timers)) ...      // both are as they were

constexpr auto record_stream_version = QDataStream::Qt_5_4;

// The stream that get() reads from. It never takes more memory than its own size warrants, whatever
// counts a damaged stream claims: what goes beyond reads as nothing and makes the status bad.
class record_reader : public QDataStream
{
public:
    explicit record_reader(const QByteArray &bytes);
    explicit record_reader(QIODevice *device);

    qint64 bytes_left() const { return device()->bytesAvailable(); }
    bool good() const { return status() == Ok; }

    // Asks for room for so many elements; an element takes at least so many bytes of the stream.
    bool has_room(quint32 count, size_t memory_of_one, qint64 least_bytes_of_one);
    bool has_room(const QSize &picture);

private:
    qint64 m_room;
    qint64 m_pixels = 4096 * 4096;
};

void put_record(QDataStream &out, const void *record, quint32 size);
void get_record(record_reader &in, void *record, quint32 size); // a shorter one leaves the rest as it was
quint32 get_record_length(record_reader &in); // of the bytes that follow; 0 when they are not all there

template <class T>
concept qt_value = !std::is_enum_v<T> && requires(QDataStream & stream, T &value)
{
    stream << std::as_const(value);
    stream >> value;
};

template <class T>
concept packed_record =
    !qt_value<
        T> && std::is_trivially_copyable_v<T> && !std::is_pointer_v<T> && (alignof(T) == 1 || std::has_unique_object_representations_v<T>); // no gap between the members

template <class T> constexpr qint64 least_bytes = std::is_arithmetic_v<T> ? sizeof(T) : 4;

template <qt_value T> void put(QDataStream &out, const T &value)
{
    out << value;
}
template <qt_value T> void get(record_reader &in, T &value)
{
    in >> value;
}

template <packed_record T> void put(QDataStream &out, const T &record)
{
    put_record(out, &record, sizeof(T));
}
template <packed_record T> void get(record_reader &in, T &record)
{
    get_record(in, &record, sizeof(T));
}

template <class T> void put(QDataStream &out, const QVector<T> &list)
{
    out << quint32(list.size());
    for (const T &element : list)
        put(out, element);
}

// A stream that ends early leaves the announced number of elements, the last ones with their defaults.
template <class T> void get(record_reader &in, QVector<T> &list)
{
    quint32 count = 0;
    in >> count;
    list.clear();
    if (!in.has_room(count, sizeof(T), least_bytes<T>))
        return;
    list.resize(count);
    for (T &element : list)
        get(in, element);
}

template <class T> void put(QDataStream &out, const QList<T> &list)
{
    put(out, list.toVector());
}

// Unlike a vector, a QList ends where the stream ends.
template <class T> void get(record_reader &in, QList<T> &list)
{
    quint32 count = 0;
    in >> count;
    list.clear();
    if (!in.has_room(count, sizeof(T), least_bytes<T>))
        return;
    while (quint32(list.size()) < count && !in.atEnd()) {
        T element{};
        get(in, element);
        list.append(element);
    }
}

// Packing a picture takes longer than a main thread may pause: one that was read is written as it came.
void put(QDataStream &out, const QPixmap &picture);
void get(record_reader &in, QPixmap &picture);

inline void put(QDataStream &out, const QStringList &texts)
{
    out << texts;
}
inline void get(record_reader &in, QStringList &texts)
{
    get(in, static_cast<QList<QString> &>(texts));
}

// Maps go from the largest key to the smallest. Repeated keys stay; a lookup finds the one read last.
template <class T> void put(QDataStream &out, const QMap<int, T> &map)
{
    out << quint32(map.size());
    for (auto entry = map.end(); entry != map.begin();) {
        --entry;
        out << entry.key();
        put(out, entry.value());
    }
}

template <class T> void get(record_reader &in, QMap<int, T> &map)
{
    const QDataStream::Status before = in.status();
    in.resetStatus();
    QMultiMap<int, T> read;
    quint32 count = 0;
    in >> count;
    if (in.has_room(count, sizeof(T), 4 + least_bytes<T>))
        for (; count > 0 && in.good(); --count) {
            int key = 0;
            T value{};
            in >> key;
            get(in, value);
            read.insert(key, value);
        }
    map = in.good() ? std::move(read) : QMultiMap<int, T>();
    if (before != QDataStream::Ok) {
        in.resetStatus();
        in.setStatus(before);
    }
}

template <class... Values> QByteArray write_all(const Values &...values)
{
    QByteArray bytes;
    QDataStream out(&bytes, QIODevice::WriteOnly);
    out.setVersion(record_stream_version);
    (put(out, values), ...);
    return bytes;
}

// Fills the values only when the bytes hold exactly these, whole; otherwise they stay as they were.
template <class... Values> bool read_all(const QByteArray &bytes, Values &...values)
{
    std::tuple<Values...> read(values...);
    record_reader in(bytes);
    std::apply([&in](Values &...value) { (get(in, value), ...); }, read);
    if (!in.good() || !in.atEnd())
        return false;
    std::tie(values...) = std::move(read);
    return true;
}
