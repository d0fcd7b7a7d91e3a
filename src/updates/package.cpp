#include "updates/package.h"

#include "updates/package_folder.h"
#include "updates/web_service.h"

#include <QDir>
#include <QScopeGuard>

#include <clocale>
#include <memory>
#include <optional>

#include <archive.h>
#include <archive_entry.h>

namespace
{
// One pass over an archive. Its manifests may come last, so files are measured first and judged afterwards.
class package_reader
{
public:
    package_reader(const std::optional<package_folder> &folder, std::stop_token stop)
        : m_folder(folder)
        , m_stop(std::move(stop))
    {
    }

    update_failure read(const wanted_package &package)
    {
        if (!QFile::exists(package.path))
            return update_failure::missing;
        m_key = web_service::of_installation(package.installation).public_key;
        if (m_key.isEmpty())
            return update_failure::no_key;
        if (const update_failure failure = read_members(package.path); failure != update_failure::none)
            return failure;
        return judge(package);
    }

private:
    update_failure read_members(const QString &path)
    {
        // The library tells names in the letters of the thread's locale, which may know English ones only.
        const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr), before = uselocale(unicode);
        const auto restoring = qScopeGuard([&] {
            uselocale(before);
            if (unicode)
                freelocale(unicode);
        });

        archive_read_support_format_7zip(m_archive.get());
        if (archive_read_open_filename(m_archive.get(), QFile::encodeName(path), 256 << 10) != ARCHIVE_OK)
            return update_failure::damaged;
        archive_entry *member = nullptr;
        for (int result; (result = archive_read_next_header(m_archive.get(), &member)) != ARCHIVE_EOF;) {
            const update_failure failure =
                result == ARCHIVE_OK ? read_member(member) : update_failure::damaged;
            if (failure != update_failure::none)
                return failure;
        }
        return update_failure::none;
    }

    update_failure read_member(archive_entry *member)
    {
        const QString path = QString::fromUtf8(archive_entry_pathname(member));
        const auto kind = archive_entry_filetype(member);
        if (kind == AE_IFDIR)
            return update_failure::none; // folders are made for their files
        if (!is_inner_path(path) || m_found.contains(path) || (kind != AE_IFREG && kind != AE_IFLNK))
            return update_failure::forged;
        if (kind == AE_IFLNK) {
            m_found[path].link = QString::fromUtf8(archive_entry_symlink(member));
            return update_failure::none;
        }

        const bool is_manifest = path.startsWith(manifest_folder);
        QByteArray text;
        const auto source = [&](char *buffer, qint64 size) -> qint64 {
            const qint64 count = archive_read_data(m_archive.get(), buffer, size_t(size));
            if (is_manifest && count > 0)
                text.append(buffer, int(count));
            return m_stop.stop_requested() || text.size() > largest_manifest ? -1 : count;
        };
        package_file found;
        const update_failure failure =
            m_folder ? m_folder->store(path, source, found) : measure_file(source, found);
        if (failure != update_failure::none)
            return failure;
        if (is_manifest)
            return m_manifests.emplace_back().read(text, m_key);
        m_found[path] = found;
        return update_failure::none;
    }

    update_failure judge(const wanted_package &package) const
    {
        package_files named;
        bool is_wanted = false;
        for (const manifest &one : m_manifests) {
            if (one.is_older_than_installed(package.installation))
                return update_failure::outdated;
            is_wanted |= one.product == package.product && one.version == package.version;
            named.insert(one.files);
        }
        if (!is_wanted || named.keys() != m_found.keys())
            return update_failure::forged;
        for (auto file = named.cbegin(); file != named.cend(); ++file)
            if (!file->has_content_of(m_found[file.key()]))
                return update_failure::forged;
        return m_folder ? m_folder->approve(named) : update_failure::none;
    }

    const std::optional<package_folder> m_folder;
    const std::stop_token m_stop;
    const std::unique_ptr<archive, decltype(&archive_read_free)> m_archive{
        archive_read_new(), archive_read_free};
    QByteArray m_key;
    std::vector<manifest> m_manifests;
    package_files m_found;
};
} // namespace

update_failure check_package(const wanted_package &package, std::stop_token stop)
{
    return package_reader({}, std::move(stop)).read(package);
}

update_failure unpack_package(const wanted_package &package, const QString &folder)
{
    if (!QDir().mkpath(folder))
        return failure_of_writing();
    return package_reader(package_folder(folder), {}).read(package);
}
