#include "foundation/share_memory.h"

#include "foundation/log.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"

#include <algorithm>

static constexpr qint64 lifetime_ms = 60000;
static constexpr int last_number = 10000;

// The folder belongs to the user alone, and as a rule lies in memory.
static QString get_block_file(const QString &key)
{
    return get_runtime_file(key + ".memory");
}

share_memory_pool_c::~share_memory_pool_c()
{
    for (const block &block : m_blocks)
        remove(block.key);
}

bool share_memory_pool_c::take(const QString &key)
{
    const bool is_own = std::ranges::find(m_blocks, key, &block::key) != m_blocks.end();
    return !is_own && m_locks.take(key);
}

void share_memory_pool_c::remove(const QString &key)
{
    QFile::remove(get_block_file(key));
    m_locks.release(key);
}

QString share_memory_pool_c::share(const QString &prefix, const QByteArray &bytes)
{
    drop_expired(now_ms());
    if (prefix.isEmpty())
        return {};
    for (int tries = 0; tries <= last_number; ++tries) {
        const QString key = prefix + "_" + QString::number(m_next_number);
        m_next_number = m_next_number < last_number ? m_next_number + 1 : 0;
        if (!take(key))
            continue;
        QFile file(get_block_file(key));
        if (file.open(QFile::WriteOnly | QFile::Unbuffered)
            && file.setPermissions(QFile::ReadOwner | QFile::WriteOwner)
            && file.write(bytes) == bytes.size()) {
            m_blocks.push_back({key, now_ms()});
            return key;
        }
        remove(key);
        break;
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
    const bool is_crowded = m_blocks.size() > many;
    std::erase_if(m_blocks, [=, this](const block &block) {
        const qint64 age = std::min<qint64>(now - block.created, INT_MAX);
        const bool is_expired = age > lifetime_ms && (is_crowded || real_ms(int(age)) > least_real_ms);
        if (is_expired)
            remove(block.key);
        return is_expired;
    });
}

QByteArray read_share_memory(const QString &key)
{
    QFile file(get_block_file(key));
    return file.open(QFile::ReadOnly | QFile::Unbuffered) ? file.readAll() : QByteArray();
}
