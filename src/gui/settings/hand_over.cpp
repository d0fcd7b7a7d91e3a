#include "gui/settings/hand_over.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "persistence/settings.h"
#include "updates/installation.h"
#include "updates/package.h"
#include "updates/update_list.h"

#include <QDir>
#include <QStorageInfo>

static constexpr qint64 megabyte = 1000000;

qint64 get_free_megabytes()
{
    QDir().mkpath(global_func_c::get_update_path());
    return QStorageInfo(global_func_c::get_update_path()).bytesAvailable() / megabyte;
}

update_failure check_space_for_install()
{
    if (!has_update_list())
        return update_failure::missing;
    qint64 bytes = 0;
    for (const update_entry &entry : read_update_list())
        bytes += QFileInfo(entry.package()).size();
    const qint64 needed = bytes / megabyte, free = get_free_megabytes();
    if (free >= needed)
        return update_failure::none;
    write_log(QString("Storage space is not enough, need %1 MB, but the free space is %2 MB")
                  .arg(needed)
                  .arg(free));
    return update_failure::disk_full;
}

static update_failure unpack(const update_entry &entry)
{
    write_log("auto update: device " + entry.alias);
    const wanted_package package = {
        .path = entry.package(),
        .product = entry.alias,
        .version = entry.file_version,
        .installation = get_app_dir(),
    };
    for (int tries = 5;; --tries) {
        const update_failure failure = unpack_package(package, get_install_path());
        if (failure == update_failure::none) {
            write_log("auto update: uncompress file success " + package.path);
            return failure;
        }
        write_log(QString("Uncompress failed, output : %1").arg(int(failure)));
        write_log(
            QString("auto update: uncompress file fail, file : %1, retry %2").arg(package.path).arg(tries));
        if (failure == update_failure::damaged && tries > 1)
            continue; // the next try may read it whole
        if (failure != update_failure::disk_full && failure != update_failure::not_writable)
            remove_package(entry);
        return failure;
    }
}

static update_failure unpack_update_packages(const std::function<void(int, int)> &on_progress)
{
    write_log("auto update: uncompress_update_file");
    QVector<update_entry> packages;
    std::ranges::copy_if(read_update_list(), std::back_inserter(packages),
        [](const update_entry &entry) { return !entry.file.isEmpty(); });
    on_progress(0, packages.size());
    for (int i = 0; i < packages.size(); ++i) {
        if (const update_failure failure = unpack(packages[i]); failure != update_failure::none)
            return failure;
        on_progress(i + 1, packages.size());
    }
    return packages.isEmpty() ? update_failure::missing : update_failure::none;
}

bool write_installer_note(const QString &installation)
{
    settings_file note(global_func_c::get_setting_path() + "patchrunner.ini");
    note.set_plain_value("install_path", installation);
    note.set_plain_value("my_docunment_plexa_path", global_func_c::get_user_data_path());
    return note.save();
}

void prepare_installer(const QString &installation)
{
    QDir(get_install_path()).mkpath("data/fwflash");
    for (const char *name : {"patchrunner", "settings.xml", "libresource.so", "libtranslator.so",
             "libfwflash.so", "libfwflash_resource.so", "libISPDLL.so", "data/fwflash/image_key.ini"})
        QFile::copy(installation + name, get_install_path() + name); // never over a file of the packages
    write_log("auto update: copy_patchrunner_files");
}

update_failure hand_over_to_installer(const std::function<void(int, int)> &on_progress)
{
    if (QFileInfo::exists(get_install_path())) {
        write_log("Previous upgrade file / folder residue, try to clear it.");
        if (!remove_entry(get_install_path()))
            return update_failure::not_writable;
    }
    if (!write_installer_note(get_app_dir()))
        return update_failure::not_writable;
    if (const update_failure failure = unpack_update_packages(on_progress); failure != update_failure::none) {
        remove_entry(get_install_path());
        return failure;
    }
    prepare_installer(get_app_dir());

    const QString installer = get_install_path() + "patchrunner";
    const bool has_started = start_detached(installer, {}, QDir::rootPath());
    write_log("auto update: open file " + installer);
    write_log(QString("auto update: success %1").arg(has_started));
    return has_started ? update_failure::none : update_failure::not_started;
}
