#pragma once

#include <QSharedMemory>

#include <memory>
#include <vector>

// Blocks that are too large for a record travel in named shared memory: the sender shares a block and
// sends its key, the receiver reads the key.
//
//     QString key = m_pool.share("MONITOR", bytes);        QByteArray bytes = read_share_memory(key);

// Keeps the segments of one sender alive for a minute, long enough for the other side to read them.
class share_memory_pool_c
{
public:
    QString share(const QString &prefix, const QByteArray &bytes); // the key, empty on failure

    // A segment of the pool with a free key, prefix + "_" + number, not attached yet. Null on failure.
    QSharedMemory *create_share_memory_key(const QString &prefix);
    QSharedMemory *open_share_memory(const QString &key);

    // Lets go of what is older than a minute at that time of the suite's clock. Each new key does it too.
    void drop_expired(qint64 now);

private:
    struct entry {
        std::unique_ptr<QSharedMemory> segment;
        qint64 created;
    };

    QSharedMemory *add(std::unique_ptr<QSharedMemory> segment);

    std::vector<entry> m_entries;
    int m_next_number = 0;
};

bool write_share_memory(QSharedMemory *segment, const QByteArray &bytes);
QByteArray read_share_memory(QSharedMemory *segment); // empty when nobody created it
QByteArray read_share_memory(const QString &key);
