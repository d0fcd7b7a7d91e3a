#include "foundation/run_guard.h"

#include <QCryptographicHash>

#include <unistd.h>

static QString derive_name(const QString &key, const char *suffix)
{
    // The names are valid for the whole machine, the guard for one user.
    const QByteArray text = key.toUtf8() + '_' + QByteArray::number(getuid()) + suffix;
    return QCryptographicHash::hash(text, QCryptographicHash::Sha1).toHex();
}

class semaphore_lock
{
public:
    explicit semaphore_lock(QSystemSemaphore &semaphore)
        : m_semaphore(semaphore)
    {
        m_semaphore.acquire();
    }
    ~semaphore_lock() { m_semaphore.release(); }

private:
    QSystemSemaphore &m_semaphore;
};

RunGuard::RunGuard(const QString &key)
    : m_segment(derive_name(key, "_sharedmemKey"))
    , m_lock(derive_name(key, "_memLockKey"), 1)
{
}

// The segment lives as long as somebody is attached. After a crash nobody is: attaching and detaching
// once removes what is left of it.
static bool is_held_by_another(QSharedMemory &segment)
{
    if (segment.isAttached() || !segment.attach())
        return false;
    segment.detach();
    if (!segment.attach())
        return false;
    segment.detach();
    return true;
}

bool RunGuard::another_instance_runs()
{
    const semaphore_lock lock(m_lock);
    return is_held_by_another(m_segment);
}

bool RunGuard::acquire_instance()
{
    const semaphore_lock lock(m_lock);
    return m_segment.isAttached() || (!is_held_by_another(m_segment) && m_segment.create(8));
}

void RunGuard::release_instance()
{
    const semaphore_lock lock(m_lock);
    if (m_segment.isAttached())
        m_segment.detach();
}
