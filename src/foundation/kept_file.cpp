#include "foundation/kept_file.h"

#include <QFile>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

static QByteArray second_name(const QString &path)
{
    return QFile::encodeName(path + ".before");
}

static bool is_at(int file, const QByteArray &path)
{
    struct stat opened = {}, named = {};
    return fstat(file, &opened) == 0 && stat(path.constData(), &named) == 0 && opened.st_ino == named.st_ino;
}

// Waits for whoever has locked the file. -1 when there is none.
static int open_locked(const QByteArray &path)
{
    for (;;) {
        const int file = open(path.constData(), O_RDONLY | O_CLOEXEC);
        while (file >= 0 && flock(file, LOCK_EX) != 0 && errno == EINTR) { }
        if (file < 0 || is_at(file, path))
            return file;
        close(file); // another has taken its place
    }
}

static void bring_back(int file, const QByteArray &second_name, const QByteArray &path)
{
    if (is_at(file, path)) // nothing has replaced it
        unlink(second_name.constData());
    else
        rename(second_name.constData(), path.constData());
}

void kept_file::settle(const QString &path)
{
    const QByteArray old = second_name(path);
    const int file = open_locked(old);
    if (file < 0)
        return;
    bring_back(file, old, QFile::encodeName(path));
    close(file);
}

kept_file::kept_file(const QString &path)
    : m_path(QFile::encodeName(path))
    , m_second_name(second_name(path))
{
    for (;;) {
        settle(path);
        m_file = open_locked(m_path);
        m_is_new = m_file < 0 && errno == ENOENT;
        if (m_file < 0 || link(m_path.constData(), m_second_name.constData()) == 0 || errno != EEXIST)
            return;
        close(m_file); // another program was faster
    }
}

kept_file::~kept_file()
{
    if (m_is_new)
        unlink(m_path.constData());
    if (m_file < 0)
        return;
    if (is_at(m_file, m_second_name))
        bring_back(m_file, m_second_name, m_path);
    close(m_file);
}

bool kept_file::is_replaced() const
{
    return m_file < 0 || !is_at(m_file, m_path);
}

void kept_file::let_go()
{
    m_is_new = false;
    if (m_file >= 0)
        unlink(m_second_name.constData());
}
