#include "foundation/firmware_guard.h"

#include <QFile>
#include <QScopeGuard>
#include <QStandardPaths>

#include <cerrno>
#include <fcntl.h>
#include <unistd.h>

// The first byte of the file belongs to whoever writes, and one more byte to each product that is written.
// Looking at a lock does not take it: a look never turns a writer away.

static int open_guard()
{
    const QString folder = QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation);
    return open(QFile::encodeName(folder + "/VexlorFirmwareUpdate.lock"), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
}

static bool lock(int file, short kind, int byte, int command = F_OFD_SETLK)
{
    struct flock place = {.l_type = kind, .l_whence = SEEK_SET, .l_start = byte, .l_len = 1, .l_pid = 0};
    int result;
    while ((result = fcntl(file, command, &place)) != 0 && errno == EINTR)
        ;
    return result == 0;
}

QVector<int> products_being_written()
{
    const int file = open_guard();
    const auto closing = qScopeGuard([file] { close(file); });
    QVector<int> products;
    struct flock next = {.l_type = F_WRLCK, .l_whence = SEEK_SET, .l_start = 1, .l_len = 0, .l_pid = 0};
    while (fcntl(file, F_OFD_GETLK, &next) == 0 && next.l_type != F_UNLCK) {
        const off_t end = next.l_start + next.l_len; // neighbours are found as one lock
        for (off_t type = next.l_start; type < end; ++type)
            products += int(type);
        next = {.l_type = F_WRLCK, .l_whence = SEEK_SET, .l_start = end, .l_len = 0, .l_pid = 0};
    }
    return products;
}

bool firmware_guard::take(const QVector<int> &product_types)
{
    release();
    m_file = open_guard();
    if (!lock(m_file, F_WRLCK, 0)) {
        release();
        return false;
    }
    for (const int type : product_types)
        lock(m_file, F_WRLCK, type);
    return true;
}

void firmware_guard::wait_and_keep_writers_out()
{
    release();
    m_file = open_guard();
    lock(m_file, F_RDLCK, 0, F_OFD_SETLKW);
}

void firmware_guard::release()
{
    if (m_file >= 0)
        close(m_file);
    m_file = -1;
}
