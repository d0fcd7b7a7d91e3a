// Makes and signs the packages by which the suite updates itself (src/updates/manifest.h).
//
//   make_package key <key.pem>
//       makes the key if there is none, and prints its public half: the build setting UPDATE_PUBLIC_KEY
//   make_package sign <key.pem> <alias> <version> <folder> [<package.7z>]
//       writes the manifest into the folder, and packs the folder

#include "updates/package_folder.h"

#include <QDirIterator>
#include <QJsonDocument>
#include <QJsonObject>

#include <clocale>
#include <filesystem>
#include <memory>

#include <archive.h>
#include <archive_entry.h>
#include <openssl/pem.h>
#include <sys/stat.h>

using private_key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using stream = std::unique_ptr<BIO, decltype(&BIO_free)>;

static void require(bool holds, const QString &complaint)
{
    if (holds)
        return;
    fprintf(stderr, "make_package: %s\n", qPrintable(complaint));
    _Exit(1);
}

static private_key read_key(const char *path)
{
    const stream file(BIO_new_file(path, "r"), BIO_free);
    private_key key(
        file ? PEM_read_bio_PrivateKey(file.get(), nullptr, nullptr, nullptr) : nullptr, EVP_PKEY_free);
    require(key && EVP_PKEY_id(key.get()) == EVP_PKEY_ED25519, QString("no Ed25519 key in ") + path);
    return key;
}

static void make_key(const char *path)
{
    umask(077);
    const private_key key(EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"), EVP_PKEY_free);
    const stream file(BIO_new_file(path, "w"), BIO_free);
    require(file && PEM_write_bio_PrivateKey(file.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr),
        QString("can not write ") + path);
}

static QByteArray public_half(const private_key &key)
{
    QByteArray bytes(32, 0);
    size_t size = size_t(bytes.size());
    EVP_PKEY_get_raw_public_key(key.get(), reinterpret_cast<uchar *>(bytes.data()), &size);
    return bytes;
}

static QByteArray sign(const QByteArray &text, const private_key &key)
{
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> signer(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    QByteArray signature(64, 0);
    size_t size = size_t(signature.size());
    require(EVP_DigestSignInit(signer.get(), nullptr, nullptr, nullptr, key.get())
            && EVP_DigestSign(signer.get(), reinterpret_cast<uchar *>(signature.data()), &size,
                reinterpret_cast<const uchar *>(text.data()), size_t(text.size())),
        "can not sign");
    return signature.toHex() + '\n' + text;
}

static QStringList list_files(const QDir &folder)
{
    QStringList paths;
    QDirIterator entry(folder.path(), QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot,
        QDirIterator::Subdirectories);
    while (entry.hasNext())
        if (const QFileInfo file(entry.next()); file.isSymLink() || !file.isDir())
            paths += folder.relativeFilePath(file.filePath());
    paths.sort();
    return paths;
}

static std::string read_link(const QFileInfo &file)
{
    return std::filesystem::read_symlink(file.filePath().toStdString());
}

static QJsonObject describe(const QFileInfo &about)
{
    if (about.isSymLink())
        return {{"link", QString::fromStdString(read_link(about))}};
    QFile file(about.filePath());
    package_file found;
    const auto source = [&file](char *buffer, qint64 size) { return file.read(buffer, size); };
    require(file.open(QFile::ReadOnly) && measure_file(source, found) == update_failure::none,
        "can not read " + file.fileName());
    return {{"size", found.size}, {"sha256", QString(found.sha256.toHex())},
        {"executable", about.permission(QFile::ExeOwner)}};
}

static void write_manifest(const QDir &folder, const QString &alias, int version, const private_key &key)
{
    QJsonObject files;
    for (const QString &path : list_files(folder))
        if (!path.startsWith(manifest_folder))
            files[path] = describe(folder.filePath(path));
    const QJsonObject root = {{"product", alias}, {"version", version}, {"files", files}};
    const QByteArray text = sign(QJsonDocument(root).toJson(), key);
    if (manifest().read(text, public_half(key)) != update_failure::none)
        fprintf(stderr, "make_package: a link leads out of the folder; the suite will refuse this package\n");

    QFile file(folder.filePath(manifest_folder + alias));
    require(folder.mkpath(manifest_folder) && file.open(QFile::WriteOnly) && file.write(text) == text.size()
            && file.flush(),
        "can not write " + file.fileName());
}

static void pack_file(archive *package, const QString &path, const QFileInfo &about)
{
    const std::unique_ptr<archive_entry, decltype(&archive_entry_free)> member(
        archive_entry_new(), archive_entry_free);
    archive_entry_set_pathname_utf8(member.get(), path.toUtf8());
    archive_entry_set_mode(member.get(), about.isSymLink() ? AE_IFLNK | 0777 : AE_IFREG | 0644);
    if (about.isSymLink())
        archive_entry_set_symlink(member.get(), read_link(about).c_str());
    else
        archive_entry_set_size(member.get(), about.size());
    require(archive_write_header(package, member.get()) == ARCHIVE_OK, "can not pack " + path);

    QFile file(about.filePath());
    if (about.isSymLink() || !file.open(QFile::ReadOnly))
        return;
    for (QByteArray bytes; !(bytes = file.read(1 << 20)).isEmpty();)
        require(archive_write_data(package, bytes.data(), size_t(bytes.size())) == bytes.size(),
            "can not pack " + path);
}

static void pack(const QDir &folder, const char *path)
{
    const std::unique_ptr<archive, decltype(&archive_write_free)> package(
        archive_write_new(), archive_write_free);
    archive_write_set_format_7zip(package.get());
    archive_write_set_options(package.get(), "compression=lzma2");
    require(archive_write_open_filename(package.get(), path) == ARCHIVE_OK, QString("can not write ") + path);
    for (const QString &file : list_files(folder))
        pack_file(package.get(), file, folder.filePath(file));
    require(archive_write_close(package.get()) == ARCHIVE_OK, QString("can not write ") + path);
}

int main(int count, char **arguments)
{
    setlocale(LC_CTYPE, "C.UTF-8");
    const QString job = count > 1 ? arguments[1] : "";
    if (job == "key" && count == 3) {
        if (!QFile::exists(arguments[2]))
            make_key(arguments[2]);
        puts(public_half(read_key(arguments[2])).toHex());
        return 0;
    }
    require(job == "sign" && (count == 6 || count == 7),
        "key <key.pem> | sign <key.pem> <alias> <version> <folder> [<package.7z>]");
    const QDir folder(QDir(arguments[5]).absolutePath());
    write_manifest(folder, arguments[3], atoi(arguments[4]), read_key(arguments[2]));
    if (count == 7)
        pack(folder, arguments[6]);
    return 0;
}
