#include "foundation/ini_file.h"

#include "foundation/log.h"

#include <QCryptographicHash>

#include <tuple>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

// QSettings reads a file again when its size or time is another than after the last reading. It looks at them
// when it has read: if another program replaces the file meanwhile, the old content passes for the new one,
// and would even be written back. Then the file gets another time.
static std::unique_ptr<QSettings> open_newest(const QString &path)
{
    const QByteArray name = QFile::encodeName(path);
    const auto look = [&name] {
        struct stat file = {};
        stat(name.constData(), &file);
        return std::tuple(file.st_ino, file.st_size, file.st_mtim.tv_sec, file.st_mtim.tv_nsec);
    };
    for (int attempt = 0;; ++attempt) {
        const auto before = look();
        auto ini = std::make_unique<QSettings>(path, QSettings::IniFormat);
        const auto now = look();
        constexpr int most_attempts = 20;
        if (now == before || attempt == most_attempts)
            return ini;
        const timespec times[] = {{0, UTIME_OMIT}, {std::get<2>(now) + 1, std::get<3>(now)}};
        utimensat(AT_FDCWD, name.constData(), times, 0);
    }
}

std::unique_ptr<QSettings> open_ini(const QString &path)
{
    auto ini = open_newest(path);
    ini->allKeys(); // only then it looks at every line
    if (ini->status() != QSettings::FormatError)
        return ini;
    keep_aside(path);
    return open_newest(path); // complains once for all objects, or else each saving would seem to fail
}

void keep_aside(const QString &path, QByteArray unreadable)
{
    if (QFile file(path); unreadable.isEmpty() && file.open(QFile::ReadOnly))
        unreadable = file.readAll();
    if (unreadable.isEmpty())
        return;
    const QByteArray sum = QCryptographicHash::hash(unreadable, QCryptographicHash::Md5).toHex().left(8);
    const QString kept = path + ".damaged_" + sum;
    if (QFile::exists(kept))
        return;
    // On a full disk a second name still finds room, and stays with this content when the file is replaced.
    if (QFile::copy(path, kept) || link(QFile::encodeName(path), QFile::encodeName(kept)) == 0)
        write_log(path + " is damaged, kept it as " + kept);
}
