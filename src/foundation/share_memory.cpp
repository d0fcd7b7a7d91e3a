#include "foundation/share_memory.h"

#include "foundation/log.h"
#include "platform/clock.h"

static constexpr qint64 lifetime_ms = 60000;
static constexpr int last_number = 10000;

static bool create_segment(QSharedMemory &segment, int size)
{
    if (segment.create(size))
        return true;
    // What a crashed program left behind goes with its last user, and that is us.
    if (segment.error() == QSharedMemory::AlreadyExists && segment.attach())
        segment.detach();
    return segment.create(size);
}

QString share_memory_pool_c::share(const QString &prefix, const QByteArray &bytes)
{
    QSharedMemory *segment = create_share_memory_key(prefix);
    if (!segment || (!bytes.isEmpty() && !write_share_memory(segment, bytes)))
        return {};
    return segment->key();
}

QSharedMemory *share_memory_pool_c::create_share_memory_key(const QString &prefix)
{
    drop_expired(now_ms());
    if (prefix.isEmpty())
        return nullptr;
    auto segment = std::make_unique<QSharedMemory>();
    for (int tries = 0; tries <= last_number; ++tries) {
        segment->setKey(prefix + "_" + QString::number(m_next_number));
        m_next_number = m_next_number < last_number ? m_next_number + 1 : 0;
        if (create_segment(*segment, 1)) {
            segment->detach();
            return add(std::move(segment));
        }
        if (segment->error() != QSharedMemory::AlreadyExists)
            break;
    }
    write_log(segment->key() + " create_share_memory_key fail");
    return nullptr;
}

QSharedMemory *share_memory_pool_c::open_share_memory(const QString &key)
{
    return key.isEmpty() ? nullptr : add(std::make_unique<QSharedMemory>(key));
}

QSharedMemory *share_memory_pool_c::add(std::unique_ptr<QSharedMemory> segment)
{
    m_entries.push_back({std::move(segment), now_ms()});
    return m_entries.back().segment.get();
}

void share_memory_pool_c::drop_expired(qint64 now)
{
    std::erase_if(m_entries, [now](const entry &entry) { return now - entry.created > lifetime_ms; });
}

bool write_share_memory(QSharedMemory *segment, const QByteArray &bytes)
{
    if (!segment)
        return false;
    if (segment->isAttached())
        segment->detach();
    if (!create_segment(*segment, bytes.size())) {
        write_log("Key: " + segment->key() + " Error: " + segment->errorString());
        return false;
    }
    segment->lock();
    memcpy(segment->data(), bytes.constData(), bytes.size());
    segment->unlock();
    return true;
}

QByteArray read_share_memory(QSharedMemory *segment)
{
    if (!segment || (!segment->isAttached() && !segment->attach()))
        return {};
    segment->lock();
    const QByteArray bytes(static_cast<const char *>(segment->constData()), segment->size());
    segment->unlock();
    segment->detach();
    return bytes;
}

QByteArray read_share_memory(const QString &key)
{
    QSharedMemory segment(key);
    return read_share_memory(&segment);
}
