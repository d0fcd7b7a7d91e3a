#include "auxiliary/installer/install_steps.h"

#include "auxiliary/common/administrator.h"
#include "auxiliary/common/suite_programs.h"
#include "auxiliary/installer/old_files.h"
#include "auxiliary/installer/system_update.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/save_ini.h"
#include "foundation/system_helpers.h"
#include "persistence/settings.h"
#include "updates/installation.h"
#include "updates/update_list.h"

#include <QDir>
#include <QSettings>

bool install_places::are_sound() const
{
    return QDir::isAbsolutePath(installation) && QDir::isAbsolutePath(user_data)
        && QFile::exists(installation + native_file_name(gui_program));
}

install_places read_hand_over()
{
    const QString beside = QDir::cleanPath(get_app_dir() + "..") + '/',
                  path = beside + "setting/patchrunner.ini";
    const auto read = [](const QSettings &note) -> install_places {
        return {note.value("install_path").toString(), note.value("my_docunment_plexa_path").toString()};
    };
    if (QFile::exists(path)) {
        const install_places places = read(QSettings(path, QSettings::IniFormat));
        QFile::remove(path);
        return places;
    }
    install_places places = read(QSettings("Vexlor", global_func_c::get_alias_name(product::suite)));
    if (places.user_data.isEmpty())
        places.user_data = beside;
    return places;
}

static update_failure install_file(const install_places &places)
{
    write_log("auto update: install_file ", false);
    write_log("auto update: source " + places.packages(), false);
    write_log("auto update: install_path " + places.installation, false);
    if (QFileInfo(places.installation).isWritable())
        return install_packages(places.packages(), places.installation);
    return write_agent_request(PK_INSTALL_PACKAGES)
        ? run_as_administrator(places.installation, PK_INSTALL_PACKAGES).value_or(update_failure::not_started)
        : update_failure::not_writable;
}

// "1.2.3" is 10203, "1.2" is 102.
static int decode_version(const QString &text)
{
    const QStringList numbers = text.split('.');
    int version = 0;
    for (const QString &number : numbers)
        version = version * 100 + number.toShort();
    return numbers.size() <= 3 ? version : 0;
}

// Two features have set-up programs of their own, which the monitor runs when it finds this mark.
static void check_new_setup_file(const QString &packages, int type)
{
    const QString alias = global_func_c::get_alias_name(type), folder = packages + "data/" + alias + '/';
    for (const QString &file : {native_file_name(folder + "setup.exe"), folder + "version.ini"})
        if (!QFile::exists(file))
            return write_log(file + " not exist", false);
    write_log("auto update: check_new_setup_file " + alias, false);
    settings_file feature(get_user_notes(alias));
    const QString installed = feature.plain_value("version", "0").toString();
    const QString offered =
        QSettings(folder + "version.ini", QSettings::IniFormat).value("version", "0").toString();
    write_log(QString("Installed version string %1, decode version %2")
                  .arg(installed)
                  .arg(decode_version(installed)),
        false);
    write_log(QString("New version string %1, decode version %2").arg(offered).arg(offered.toInt()), false);
    if (decode_version(installed) >= offered.toInt())
        return;
    feature.set_plain_value("update", 1);
    write_log("auto update: find new setup " + alias, false);
}

update_failure run_install(const install_places &places, system_setup &system)
{
    sleep_ms(1000); // the configuration program ends by itself when its monitor has gone
    if (!stop_suite_processes()) {
        write_log("Stop PLEXA related process failed. Process interrupt.");
        return update_failure::not_started;
    }
    if (const update_failure failure = install_file(places); failure != update_failure::none) {
        write_log(QString("Installing the files failed (%1). Process interrupt.").arg(int(failure)));
        return failure;
    }
    for (const int feature : {product::alien_fx, product::parl})
        check_new_setup_file(places.packages(), feature);
    update_system(places.installation, system);
    remove_old_files(places.installation, places.user_data);
    take_over_old_data(places.user_data);
    return update_failure::none;
}

void remove_update_files()
{
    if (!has_update_list())
        return;
    write_log("auto update: remove update_file", false);
    for (const update_entry &entry : read_update_list())
        if (!entry.file.isEmpty()) {
            remove_package(entry);
            write_log("auto update: file name " + entry.package(), false);
        }
}
