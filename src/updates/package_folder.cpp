#include "updates/package_folder.h"

#include <QFile>
#include <QScopeGuard>

#include <memory>

#include <fcntl.h>
#include <openssl/evp.h>
#include <sys/stat.h>
#include <unistd.h>

static bool write_whole(int file, const char *bytes, qint64 size)
{
    for (qint64 written = 0; size > 0; bytes += written, size -= written)
        if ((written = write(file, bytes, size_t(size))) <= 0)
            return false;
    return true;
}

static update_failure measure_and_copy(const byte_source &source, package_file &found, int copy)
{
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> hash(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit_ex(hash.get(), EVP_sha256(), nullptr);
    QByteArray buffer(256 << 10, Qt::Uninitialized);
    found = {};
    while (const qint64 count = source(buffer.data(), buffer.size())) {
        if (count < 0)
            return update_failure::damaged;
        EVP_DigestUpdate(hash.get(), buffer.constData(), size_t(count));
        found.size += count;
        if (copy >= 0 && !write_whole(copy, buffer.constData(), count))
            return failure_of_writing();
    }
    found.sha256.resize(EVP_MD_size(EVP_sha256()));
    EVP_DigestFinal_ex(hash.get(), reinterpret_cast<uchar *>(found.sha256.data()), nullptr);
    return update_failure::none;
}

update_failure measure_file(const byte_source &source, package_file &found)
{
    return measure_and_copy(source, found, -1);
}

bool package_folder::make_room_for(const QString &path) const
{
    for (int end = path.indexOf('/'); end > 0; end = path.indexOf('/', end + 1)) {
        const QByteArray folder = QFile::encodeName(m_path + path.left(end));
        struct stat about = {};
        if (lstat(folder, &about) != 0) {
            if (mkdir(folder, 0755) != 0 || chmod(folder, 0755) != 0)
                return false;
        } else if (!S_ISDIR(about.st_mode)) {
            errno = ENOTDIR;
            return false;
        }
    }
    return true;
}

update_failure package_folder::store(
    const QString &path, const byte_source &source, package_file &found) const
{
    if (!make_room_for(path))
        return failure_of_writing();
    const QByteArray name = QFile::encodeName(m_path + path);
    unlink(name);
    const int file = open(name, O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0)
        return failure_of_writing();
    const auto closing = qScopeGuard([file] { close(file); });
    return measure_and_copy(source, found, file);
}

update_failure package_folder::approve(const package_files &files) const
{
    for (auto file = files.begin(); file != files.end(); ++file) {
        const QByteArray name = QFile::encodeName(m_path + file.key());
        if (!make_room_for(file.key()))
            return failure_of_writing();
        if (!file->link.isEmpty())
            unlink(name);
        const int result = file->link.isEmpty() ? chmod(name, file->is_executable ? 0755 : 0644)
                                                : symlink(QFile::encodeName(file->link), name);
        if (result != 0)
            return failure_of_writing();
    }
    return update_failure::none;
}

bool package_folder::flush(const QString &path) const
{
    QFile file(m_path + path);
    return file.open(QFile::ReadOnly) && fsync(file.handle()) == 0;
}
