#include "persistence/stream.h"

#include <QCache>
#include <QImageReader>

namespace
{
constexpr qint64 spare_room = 1 << 20; // for lists whose last elements are missing

// Pictures as they are streamed, by QPixmap::cacheKey().
QCache<qint64, QByteArray> &packed_pictures()
{
    static QCache<qint64, QByteArray> pictures(4 << 20); // bytes
    return pictures;
}

void keep_packed(const QPixmap &picture, const QByteArray &packed)
{
    packed_pictures().insert(picture.cacheKey(), new QByteArray(packed), packed.size());
}
} // namespace

record_reader::record_reader(const QByteArray &bytes)
    : QDataStream(bytes)
    , m_room(2 * bytes.size() + spare_room)
{
    setVersion(record_stream_version);
}

record_reader::record_reader(QIODevice *device)
    : QDataStream(device)
    , m_room(2 * device->bytesAvailable() + spare_room)
{
    setVersion(record_stream_version);
}

bool record_reader::has_room(quint32 count, size_t memory_of_one, qint64 least_bytes_of_one)
{
    const qint64 memory = count * qint64(memory_of_one);
    if (memory > m_room || count * least_bytes_of_one > bytes_left()) {
        setStatus(ReadCorruptData);
        return false;
    }
    m_room -= memory;
    return true;
}

bool record_reader::has_room(const QSize &picture)
{
    m_pixels -= qint64(picture.width()) * picture.height();
    return picture.isValid() && m_pixels >= 0;
}

void put_record(QDataStream &out, const void *record, quint32 size)
{
    out << size;
    out.writeRawData(static_cast<const char *>(record), int(size));
}

quint32 get_record_length(record_reader &in)
{
    constexpr quint32 null_bytes = 0xFFFFFFFF;
    quint32 length = 0;
    in >> length;
    if (length == null_bytes)
        return 0;
    if (length <= in.bytes_left())
        return length;
    in.skipRawData(int(in.bytes_left()));
    in.setStatus(QDataStream::ReadPastEnd);
    return 0;
}

void get_record(record_reader &in, void *record, quint32 size)
{
    const quint32 length = get_record_length(in);
    const quint32 taken = qMin(length, size);
    in.readRawData(static_cast<char *>(record), int(taken));
    in.skipRawData(int(length - taken));
}

void put(QDataStream &out, const QPixmap &picture)
{
    QByteArray packed;
    if (const QByteArray *known = packed_pictures().object(picture.cacheKey())) {
        packed = *known;
    } else {
        QDataStream stream(&packed, QIODevice::WriteOnly);
        stream << picture;
        keep_packed(picture, packed);
    }
    out.writeRawData(packed.constData(), packed.size());
}

void get(record_reader &in, QPixmap &picture)
{
    picture = {};
    const qint64 start = in.device()->pos();
    qint32 present = 0;
    in >> present;
    if (!present)
        return;
    QImageReader reader(in.device());
    if (in.has_room(reader.size()))
        picture = QPixmap::fromImageReader(&reader);
    if (picture.isNull()) {
        in.setStatus(QDataStream::ReadCorruptData);
        return;
    }
    const qint64 size = in.device()->pos() - start;
    in.device()->seek(start);
    keep_packed(picture, in.device()->read(size));
}
