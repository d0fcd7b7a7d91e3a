#include "foundation/firmware_guard.h"

#include "foundation/system_helpers.h"

#include <QFile>
#include <QScopeGuard>

#include <cerrno>
#include <fcntl.h>
#include <unistd.h>

// The first byte of the file belongs to whoever writes, one more byte to each product that is written, and
// one to those who talk to it. Looking at a lock does not take it: a look never turns a writer away.
constexpr int first_product = 1, first_talk = 10000;

static int open_guard()
{
    const QByteArray path = QFile::encodeName(get_runtime_file("VexlorFirmwareUpdate.lock"));
    return open(path.constData(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
}

static struct flock lock_of(short kind, off_t first, off_t count = 1)
{
    return {.l_type = kind, .l_whence = SEEK_SET, .l_start = first, .l_len = count, .l_pid = 0};
}

static bool lock(int file, short kind, int byte, int command = F_OFD_SETLK)
{
    struct flock place = lock_of(kind, byte);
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
    struct flock next = lock_of(F_WRLCK, first_product, first_talk - first_product);
    while (fcntl(file, F_OFD_GETLK, &next) == 0 && next.l_type != F_UNLCK) {
        const off_t end = next.l_start + next.l_len; // neighbours are found as one lock
        for (off_t type = next.l_start; type < end; ++type)
            products += int(type);
        next = lock_of(F_WRLCK, end, first_talk - end);
    }
    return products;
}

bool firmware_guard::take(const QVector<int> &product_types)
{
    release();
    m_file = open_guard();
    if (m_file >= 0 && !lock(m_file, F_WRLCK, 0)) { // without a place for the guard nobody is found busy
        release();
        return false;
    }
    for (const int type : product_types)
        lock(m_file, F_WRLCK, type);
    m_taken = product_types;
    return true;
}

bool firmware_guard::is_held_off() const
{
    return std::any_of(m_taken.begin(), m_taken.end(), [this](int type) {
        struct flock talk = lock_of(F_WRLCK, first_talk + type);
        return fcntl(m_file, F_OFD_GETLK, &talk) == 0 && talk.l_type != F_UNLCK;
    });
}

void firmware_guard::wait_and_keep_writers_out()
{
    release();
    m_file = open_guard();
    lock(m_file, F_RDLCK, 0, F_OFD_SETLKW);
}

void firmware_guard::hold_off_update(int product_type)
{
    release();
    m_file = open_guard();
    lock(m_file, F_RDLCK, first_talk + product_type);
}

void firmware_guard::release()
{
    m_taken.clear();
    if (m_file >= 0)
        close(m_file);
    m_file = -1;
}
