#pragma once

#include "foundation/named_locks.h"

#include <vector>

// Blocks that are too large for a record travel in files that only this user's programs can reach: the sender
// shares a block and sends its key, the receiver reads the key.
//
//     QString key = m_pool.share("MONITOR", bytes);        QByteArray bytes = read_share_memory(key);

// Keeps the blocks of one sender for a minute, long enough for the other side to read them.
class share_memory_pool_c
{
public:
    share_memory_pool_c() = default;
    ~share_memory_pool_c();

    // Puts the block under a free key, prefix + "_" + number. Gives the key, empty on failure.
    QString share(const QString &prefix, const QByteArray &bytes);

    // Lets go of what is older than a minute at that time of the suite's clock. Sharing does it too.
    void drop_expired(qint64 now);

private:
    struct block {
        QString key;
        qint64 created;
    };

    bool take(const QString &key);
    void remove(const QString &key);

    named_locks m_locks; // whose program has crashed holds none
    std::vector<block> m_blocks;
    int m_next_number = 0;
};

QByteArray read_share_memory(const QString &key); // empty when there is no such block
