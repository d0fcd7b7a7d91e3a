#include "foundation/share_memory.h"

#include "foundation/log.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"
#include "platform/memory.h"

#include <QDateTime>
#include <QFileInfo>

#include <sys/shm.h>
#include <unistd.h>

static constexpr qint64 lifetime_ms = 60000;
static constexpr int last_number = 10000;

using segment_ptr = std::unique_ptr<QSharedMemory>;

// Qt finds a segment through a file. In its usual folder every user could make that first.
static QString get_native_key(const QString &key)
{
    return get_runtime_file(key + ".memory");
}

// By its native key a segment needs no semaphore, and two programs that try the same number at the same
// moment do not disturb each other.
static segment_ptr create_segment(const QString &native_key, int size)
{
    auto segment = std::make_unique<QSharedMemory>();
    segment->setNativeKey(native_key);
    return segment->create(size) ? std::move(segment) : nullptr;
}

// What a crashed program left behind goes with its last user, and that is us. The owner of a new segment may
// just be about to use it.
static void remove_left_segment(const QString &native_key)
{
    QSharedMemory segment;
    segment.setNativeKey(native_key);
    if (QFileInfo(native_key).lastModified().secsTo(QDateTime::currentDateTime()) > 1)
        segment.attach();
}

QString share_memory_pool_c::share(const QString &prefix, const QByteArray &bytes)
{
    drop_expired(now_ms());
    if (prefix.isEmpty())
        return {};
    for (int tries = 0; tries <= last_number; ++tries) {
        const QString key = prefix + "_" + QString::number(m_next_number);
        const QString native_key = get_native_key(key);
        m_next_number = m_next_number < last_number ? m_next_number + 1 : 0;
        segment_ptr segment = create_segment(native_key, qMax(1, bytes.size()));
        if (!segment) {
            remove_left_segment(native_key);
            segment = create_segment(native_key, qMax(1, bytes.size()));
        }
        if (!segment)
            continue; // another program has the number
        if (!bytes.isEmpty()) { // otherwise a reader finds nothing
            take_pages(segment->data(), size_t(bytes.size()));
            memcpy(segment->data(), bytes.constData(), size_t(bytes.size()));
            m_entries.push_back({std::move(segment), now_ms()});
        }
        return key;
    }
    write_log(prefix + " create_share_memory_key fail");
    return {};
}

// The reader is another program, which gets no quicker when the clock here runs fast: it keeps some real
// time, unless the blocks pile up.
void share_memory_pool_c::drop_expired(qint64 now)
{
    constexpr int least_real_ms = 20000;
    constexpr size_t many = 150;
    const bool is_crowded = m_entries.size() > many;
    std::erase_if(m_entries, [=](const entry &entry) {
        const qint64 age = std::min<qint64>(now - entry.created, INT_MAX);
        return age > lifetime_ms && (is_crowded || real_ms(int(age)) > least_real_ms);
    });
}

// Without QSharedMemory, which neither tells who made a segment nor reads one without its semaphore.
QByteArray read_share_memory(const QString &key)
{
    const int id = shmget(ftok(QFile::encodeName(get_native_key(key)), 'Q'), 0, 0);
    shmid_ds segment;
    if (shmctl(id, IPC_STAT, &segment) != 0 || segment.shm_perm.cuid != geteuid())
        return {};
    void *memory = shmat(id, nullptr, SHM_RDONLY);
    if (memory == reinterpret_cast<void *>(-1))
        return {};
    QByteArray bytes(int(segment.shm_segsz), Qt::Uninitialized);
    for (void *block : {memory, static_cast<void *>(bytes.data())})
        take_pages(block, segment.shm_segsz);
    memcpy(bytes.data(), memory, segment.shm_segsz);
    shmdt(memory);
    return bytes;
}
