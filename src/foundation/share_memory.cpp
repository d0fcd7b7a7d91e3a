#include "foundation/share_memory.h"

#include "foundation/log.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"

#include <QFile>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>

static constexpr qint64 lifetime_ms = 60000;
static constexpr int last_number = 10000;

// The folder belongs to the user alone, and as a rule lies in memory.
static QString get_block_file(const QString &key)
{
    return get_runtime_file(key + ".memory");
}

// Another program may have locked the file, or removed it since it was opened. A crashed one holds no lock.
static bool take(const QFile &file)
{
    struct stat about = {};
    return flock(file.handle(), LOCK_EX | LOCK_NB) == 0 && fstat(file.handle(), &about) == 0
        && about.st_nlink > 0;
}

// A mapped file stays locked when it is closed: a program may have more blocks than open files.
static std::shared_ptr<void> hold(const QFile &file)
{
    void *page = mmap(nullptr, 1, PROT_NONE, MAP_SHARED, file.handle(), 0);
    return {page, [path = file.fileName()](void *page) {
                QFile::remove(path);
                munmap(page, 1);
            }};
}

QString share_memory_pool_c::share(const QString &prefix, const QByteArray &bytes)
{
    drop_expired(now_ms());
    if (prefix.isEmpty())
        return {};
    for (int tries = 0; tries <= last_number; ++tries) {
        const QString key = prefix + "_" + QString::number(m_next_number);
        m_next_number = m_next_number < last_number ? m_next_number + 1 : 0;
        QFile file(get_block_file(key));
        if (!file.open(QFile::ReadWrite | QFile::Unbuffered))
            break;
        if (!take(file))
            continue;
        const entry block{hold(file), now_ms()};
        if (!file.setPermissions(QFile::ReadOwner | QFile::WriteOwner) || !file.resize(0)
            || file.write(bytes) != bytes.size())
            break;
        m_entries.push_back(block);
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

QByteArray read_share_memory(const QString &key)
{
    QFile file(get_block_file(key));
    return file.open(QFile::ReadOnly | QFile::Unbuffered) ? file.readAll() : QByteArray();
}
