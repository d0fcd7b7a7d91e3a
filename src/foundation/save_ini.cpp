#include "foundation/save_ini.h"

#include "foundation/ini_file.h"
#include "foundation/named_locks.h"
#include "foundation/product_registry.h"

#include <QDateTime>
#include <QDir>
#include <QScopeGuard>
#include <QTemporaryFile>

#include <atomic>

#include <fcntl.h>
#include <unistd.h>

namespace
{
// A second name takes no room, but not every file system has them.
bool copy_or_link(const QString &path, const QString &copy)
{
    return link(QFile::encodeName(path), QFile::encodeName(copy)) == 0 || QFile::copy(path, copy);
}

// QSettings takes a file of the same size and millisecond for the one that it has read before.
void set_later_than(const QString &path, const QString &draft)
{
    const QDateTime least = QFileInfo(path).lastModified().addMSecs(1);
    if (QFile file(draft); QFileInfo(draft).lastModified() < least && file.open(QFile::ReadWrite))
        file.setFileTime(least, QFile::FileModificationTime);
}

// Each key has its line, and the last one its end.
bool is_whole(const QString &path, int keys)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return false;
    const QByteArray content = file.readAll();
    int end = 0;
    for (int start = 0; (end = content.indexOf('\n', start)) >= 0; start = end + 1)
        keys -= end > start && content[start] != '[';
    return keys == 0 && (content.isEmpty() || content.endsWith('\n'));
}
} // namespace

// QSettings cuts off what finds no room on the disk, and reports success. What it could not write at all it
// writes later, unasked, when that name is read again. So it gets a name of its own each time, in a folder
// that the next saving clears when a program has ended in the middle of one.
QString save_ini(const QString &path, const QMap<QString, QVariant> &changes)
{
    const QFileInfo file(path);
    const QString place = file.exists() ? file.canonicalFilePath() : path; // it may be a link
    const QString folder = QFileInfo(place).absolutePath();
    const auto failure = [&folder](int presumed) {
        const QString reason = why_not_writable(folder);
        return reason.isEmpty() ? qt_error_string(presumed) : reason;
    };
    QDir().mkpath(folder);
    named_locks lock; // other programs change the file, too
    lock.wait_for(place);
    static std::atomic_int savings = 0;
    QDir drafts(place + ".new");
    const QString draft = drafts.filePath(QString::number(++savings));
    const auto clear = qScopeGuard([&drafts] { drafts.removeRecursively(); });
    drafts.removeRecursively();
    if (!drafts.mkpath(".") || (QFile::exists(place) && !copy_or_link(place, draft)))
        return failure(EACCES);

    QSettings ini(draft, QSettings::IniFormat);
    const QStringList old_keys = ini.allKeys(); // only then it looks at every line
    if (ini.status() == QSettings::FormatError)
        keep_aside(path);
    bool is_changed = false;
    for (auto change = changes.begin(); change != changes.end(); ++change) {
        is_changed |= change->isValid();
        change->isValid() ? ini.setValue(change.key(), *change) : ini.remove(change.key());
    }
    if (!is_changed && ini.allKeys() == old_keys)
        return {};
    ini.sync();
    if (ini.status() == QSettings::AccessError || !is_whole(draft, ini.allKeys().size()))
        return failure(ENOSPC);
    set_later_than(place, draft);
    if (rename(QFile::encodeName(draft), QFile::encodeName(place)) != 0)
        return failure(ENOSPC);
    return {};
}

QString why_not_writable(const QString &folder)
{
    if (!QDir().mkpath(folder))
        return qt_error_string(errno);
    QTemporaryFile probe(folder + "/.room");
    if (!probe.open())
        return probe.errorString();
    constexpr int size_of_notes = 4096;
    const int error = posix_fallocate(probe.handle(), 0, size_of_notes);
    return error ? qt_error_string(error) : QString();
}

QString get_user_notes(const QString &name)
{
    return QSettings("Vexlor", name).fileName();
}

void bring_back_settings()
{
    const QString ending = ".before";
    for (const QDir &folder :
        {QDir(global_func_c::get_setting_path()), QFileInfo(get_user_notes("PLEXA")).dir()})
        for (const QFileInfo &file : folder.entryInfoList({'*' + ending}, QDir::Files)) {
            const QByteArray kept = QFile::encodeName(file.filePath());
            rename(kept, kept.chopped(ending.size()));
            unlink(kept); // it is still there when both names were one file's
        }
}
