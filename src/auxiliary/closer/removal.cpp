#include "auxiliary/closer/removal.h"

#include "auxiliary/common/suite_programs.h"
#include "auxiliary/common/system_steps.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "updates/installation.h"

#include <QDir>
#include <QSettings>
#include <QStandardPaths>

static void delete_device_service_task(system_setup &system)
{
    write_log("try to delete VEXLOR DEVICE SERVICE task");
    if (!system.has_task(device_service_task))
        return write_log("VEXLOR DEVICE SERVICE task didn't exist");
    write_log("deleting VEXLOR DEVICE SERVICE task");
    write_log(system.remove_task(device_service_task) ? "delete VEXLOR DEVICE SERVICE task success."
                                                      : "delete VEXLOR DEVICE SERVICE task failed");
}

static void remove_old_files()
{
    write_log("Try to remove unecessary old files");
    remove_entry(QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/PLEXA");
    remove_entry(global_func_c::get_maker_data_root() + "DFU");
    remove_entry(global_func_c::get_user_data_path() + "request");
    write_log("Remove unecessary old files finish");
}

// The suite's programs spell these names in more than one way; a filter of QDir takes any.
static void remove_registry_settings()
{
    QDir folder = QFileInfo(QSettings("Vexlor", "Plexa").fileName()).dir();
    for (const QString &file : folder.entryList(
             {"Plexa.conf", "OSTRA.conf", "MELO_200.conf", "PLEXA_Downloader.conf", "upgrade_install.conf"}))
        folder.remove(file);
}

void prepare_removal(system_setup &system)
{
    remove_statistics_task(system);
    delete_device_service_task(system);
    write_log(QString("try_to_uninstall_ScpVBus_driver %1").arg(remove_drivers(system, "*ScpVBus*")));
    system.register_library(get_app_dir() + native_file_name("OrvaEffect.dll"), false);
    write_log("auto update: register orva effect library");
    write_log(QString("uninstall_virtual_hid_driver %1").arg(remove_drivers(system, "*synthhid*")));
    remove_cmedia_fwu_driver(system);
    remove_old_files();
    dismiss_monitor(30000);
    sleep_ms(1000); // the programs store their settings as they end
    stop_suite_processes({"patchrunner.exe"}); // it would start the suite again
    remove_registry_settings();
}
