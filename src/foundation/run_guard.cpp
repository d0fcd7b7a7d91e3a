#include "foundation/run_guard.h"

#include "foundation/system_helpers.h"

#include <QFile>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

RunGuard::RunGuard(const QString &key)
    : m_path(QFile::encodeName(get_runtime_file(key + ".instance")))
{
}

bool RunGuard::another_instance_runs()
{
    if (m_file >= 0)
        return false;
    const bool is_free = acquire_instance();
    release_instance();
    return !is_free;
}

bool RunGuard::acquire_instance()
{
    if (m_file >= 0)
        return true;
    m_file = open(m_path.constData(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (m_file < 0)
        return true; // without a place for the guard: rather twice than not at all
    if (flock(m_file, LOCK_EX | LOCK_NB) != 0)
        release_instance();
    return m_file >= 0;
}

void RunGuard::release_instance()
{
    if (m_file >= 0)
        close(m_file);
    m_file = -1;
}
