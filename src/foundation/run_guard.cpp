#include "foundation/run_guard.h"

#include "foundation/system_helpers.h"

#include <QFile>

#include <fcntl.h>
#include <unistd.h>

static constexpr struct flock whole_file = {
    .l_type = F_WRLCK, .l_whence = SEEK_SET, .l_start = 0, .l_len = 0, .l_pid = 0};

RunGuard::RunGuard(const QString &key)
    : m_path(QFile::encodeName(get_runtime_file(key + ".instance")))
{
}

// Looking at the lock does not take it: a look never turns away a program that is just starting.
bool RunGuard::another_instance_runs() const
{
    const int file = open_file();
    struct flock other = whole_file;
    const bool runs = m_file < 0 && fcntl(file, F_OFD_GETLK, &other) == 0 && other.l_type != F_UNLCK;
    close(file);
    return runs;
}

bool RunGuard::acquire_instance()
{
    if (m_file >= 0)
        return true;
    m_file = open_file();
    if (m_file < 0)
        return true; // without a place for the guard: rather twice than not at all
    struct flock own = whole_file;
    if (fcntl(m_file, F_OFD_SETLK, &own) != 0)
        release_instance();
    return m_file >= 0;
}

int RunGuard::open_file() const
{
    return open(m_path.constData(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
}

void RunGuard::release_instance()
{
    if (m_file >= 0)
        close(m_file);
    m_file = -1;
}
