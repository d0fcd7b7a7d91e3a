#include "foundation/named_locks.h"

#include "foundation/system_helpers.h"

#include <cerrno>
#include <fcntl.h>

named_locks::named_locks()
    : m_file(get_runtime_file("names.lock"))
{
    m_file.open(QFile::ReadWrite);
    m_file.setPermissions(QFile::ReadOwner | QFile::WriteOwner); // who can read it can lock it
}

// Each name has a byte of the file.
bool named_locks::change(const QString &name, short kind, int command)
{
    struct flock place = {
        .l_type = kind, .l_whence = SEEK_SET, .l_start = qHash(name), .l_len = 1, .l_pid = 0};
    int result;
    while ((result = fcntl(m_file.handle(), command, &place)) != 0 && errno == EINTR) { }
    return result == 0;
}

bool named_locks::take(const QString &name)
{
    return change(name, F_WRLCK, F_OFD_SETLK);
}

void named_locks::wait_for(const QString &name)
{
    change(name, F_WRLCK, F_OFD_SETLKW);
}

void named_locks::release(const QString &name)
{
    change(name, F_UNLCK, F_OFD_SETLK);
}
