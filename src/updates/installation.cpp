#include "updates/installation.h"

#include "updates/package_folder.h"
#include "updates/web_service.h"

#include <QDir>
#include <QScopeGuard>

#include <filesystem>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
fs::path to_path(const QString &path)
{
    return QFile::encodeName(QDir::cleanPath(path)).toStdString();
}

// A file that somebody else may have put there: no link, no pipe, no device, and not longer than expected.
class foreign_file
{
public:
    foreign_file(const QString &path, qint64 most)
        : m_file(open(QFile::encodeName(path), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC))
        , m_left(most)
    {
        struct stat about = {};
        m_is_plain = m_file >= 0 && fstat(m_file, &about) == 0 && S_ISREG(about.st_mode);
    }
    ~foreign_file()
    {
        if (m_file >= 0)
            close(m_file);
    }
    Q_DISABLE_COPY(foreign_file)

    qint64 operator()(char *buffer, qint64 size)
    {
        const qint64 count = m_is_plain ? read(m_file, buffer, size_t(size)) : -1;
        return (m_left -= count) < 0 ? -1 : count;
    }

    QByteArray read_all()
    {
        QByteArray bytes;
        char buffer[4096];
        for (qint64 count; (count = (*this)(buffer, sizeof buffer)) > 0;)
            bytes.append(buffer, int(count));
        return bytes;
    }

private:
    int m_file;
    qint64 m_left;
    bool m_is_plain;
};

// Keeps a second installer out. Whoever may write into the installation can open the file, for an installer
// that was cut off leaves it behind. Nobody else can: he could hold the lock for ever.
class installation_lock
{
public:
    explicit installation_lock(const QString &installation)
        : m_path(QFile::encodeName(installation + "/.installing"))
        , m_file(open(m_path, O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600))
    {
        struct stat about = {};
        m_is_held = m_file >= 0 && flock(m_file, LOCK_EX | LOCK_NB) == 0 && fstat(m_file, &about) == 0
            && about.st_nlink > 0; // else its holder was just leaving
        if (m_is_held && about.st_nlink == 1 && about.st_uid == geteuid()) // it was made here
            open_to_writers_of(QFile::encodeName(installation));
    }
    ~installation_lock()
    {
        if (m_is_held)
            unlink(m_path);
        if (m_file >= 0)
            close(m_file);
    }
    Q_DISABLE_COPY(installation_lock)

    bool is_held() const { return m_is_held; }

private:
    void open_to_writers_of(const QByteArray &folder) const
    {
        struct stat about = {};
        if (stat(folder, &about) != 0)
            return;
        const bool is_of_its_group = fchown(m_file, uid_t(-1), about.st_gid) == 0;
        const mode_t writers = about.st_mode & (is_of_its_group ? 0022 : 0002);
        fchmod(m_file, 0600 | writers | writers << 1);
    }

    const QByteArray m_path;
    const int m_file;
    bool m_is_held;
};

// When two packages bring the same file, the one whose name sorts later has written it.
update_failure read_manifests(const QString &unpacked, const QString &installation, package_files &files)
{
    const QByteArray key = web_service::of_installation(installation).public_key;
    const QStringList names = QDir(unpacked + manifest_folder).entryList(QDir::Files, QDir::Name);
    for (const QString &name : names) {
        manifest one;
        const QByteArray text = foreign_file(unpacked + manifest_folder + name, largest_manifest).read_all();
        if (const update_failure failure = one.read(text, key); failure != update_failure::none)
            return failure;
        if (one.is_older_than_installed(installation))
            return update_failure::outdated;
        files.insert(one.files);
    }
    return names.isEmpty() ? update_failure::missing : update_failure::none;
}

update_failure copy_checked(const package_files &files, const QString &unpacked, const package_folder &copies)
{
    for (auto file = files.begin(); file != files.end(); ++file) {
        if (!file->link.isEmpty())
            continue;
        foreign_file source(unpacked + file.key(), file->size);
        package_file found;
        const update_failure failure = copies.store(file.key(), std::ref(source), found);
        if (failure != update_failure::none)
            return failure;
        if (!found.has_content_of(*file))
            return update_failure::forged;
        if (!copies.flush(file.key())) // or a power cut could leave the new name without its content
            return failure_of_writing();
    }
    return copies.approve(files);
}

// Those of installers that were cut off go, but for another user's: he alone can delete them.
QString make_folder_for_copies(const QDir &place, const QString &name)
{
    for (const QString &old : place.entryList(QDir::Dirs | QDir::Hidden))
        if (old.startsWith(name + '.'))
            remove_entry(place.filePath(old));
    QByteArray path = QFile::encodeName(place.filePath(name + ".XXXXXX"));
    return mkdtemp(path.data()) ? QFile::decodeName(path) + '/' : QString();
}

// Gives the new folder a second name for each file of the old one that it lacks: that takes no room.
bool link_what_stays(const fs::path &old_folder, const fs::path &new_folder)
{
    std::error_code error;
    for (fs::directory_iterator entry(old_folder, error), end; !error && entry != end;
         entry.increment(error)) {
        const fs::path twin = new_folder / entry->path().filename();
        std::error_code absent;
        const fs::file_status old_one = entry->symlink_status(absent),
                              new_one = fs::symlink_status(twin, absent);
        if (fs::is_directory(old_one) && (!fs::exists(new_one) || fs::is_directory(new_one))) {
            mkdir(twin.c_str(), 0700);
            if (!link_what_stays(entry->path(), twin))
                return false;
        } else if (!fs::exists(new_one)
            && linkat(AT_FDCWD, entry->path().c_str(), AT_FDCWD, twin.c_str(), 0)) {
            return false;
        }
    }
    if (!error)
        fs::permissions(new_folder, fs::status(old_folder, error).permissions(), error);
    return !error;
}

// A failure brings the old files back. The versions go last: after a cut, the suite knows that it has an
// update to make.
update_failure move_one_by_one(const package_files &files, const QString &from, const QString &to)
{
    QStringList paths = files.keys();
    std::stable_partition(
        paths.begin(), paths.end(), [](const QString &path) { return !path.endsWith("/version.ini"); });
    const auto target = [&](int index) { return QFile::encodeName(to + paths[index]); };
    const auto kept = [&](int index) { return QFile::encodeName(from + ".old" + QString::number(index)); };
    const auto keep_old = [&](int index) {
        return link(target(index), kept(index)) == 0 || errno == ENOENT
            || QFile::copy(to + paths[index], QFile::decodeName(kept(index)));
    };
    int moved = 0;
    while (moved < paths.size() && package_folder(to).make_room_for(paths[moved]) && keep_old(moved)
        && rename(QFile::encodeName(from + paths[moved]), target(moved)) == 0)
        ++moved;
    if (moved == paths.size())
        return update_failure::none;

    const update_failure failure = failure_of_writing();
    while (moved-- > 0)
        if (rename(kept(moved), target(moved)) != 0 && errno == ENOENT) // there was no old one
            unlink(target(moved));
    return failure;
}
} // namespace

bool remove_entry(const QString &path)
{
    std::error_code error;
    fs::remove_all(to_path(path), error);
    return !error;
}

update_failure install_packages(const QString &unpacked, const QString &installation)
{
    const QFileInfo place(QDir(installation).canonicalPath());
    const installation_lock lock(place.filePath());
    if (!lock.is_held())
        return failure_of_writing();

    package_files files;
    if (const auto failure = read_manifests(unpacked, installation, files); failure != update_failure::none)
        return failure;

    const bool is_beside = access(QFile::encodeName(place.path()), W_OK) == 0;
    const QString copies =
        make_folder_for_copies(is_beside ? place.path() : place.filePath(), '.' + place.fileName() + ".new");
    if (copies.isEmpty())
        return failure_of_writing();
    const auto tidying = qScopeGuard([&] { remove_entry(copies); }); // after the exchange: the old files
    if (const auto failure = copy_checked(files, unpacked, package_folder(copies));
        failure != update_failure::none)
        return failure;

    const fs::path old_folder = to_path(place.filePath()), new_folder = to_path(copies);
    const bool is_whole = is_beside && link_what_stays(old_folder, new_folder);
    if (is_whole
        && renameat2(AT_FDCWD, new_folder.c_str(), AT_FDCWD, old_folder.c_str(), RENAME_EXCHANGE) == 0)
        return update_failure::none;
    return move_one_by_one(files, copies, installation);
}
