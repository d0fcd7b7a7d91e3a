#include "dormant/auxiliary/statistics_task.h"

#include "auxiliary/common/system_steps.h"
#include "foundation/log.h"
#include "foundation/save_ini.h"
#include "persistence/settings.h"

#include <QFileInfo>
#include <QSettings>

void add_statistics_task(system_setup &system, const QString &installation)
{
    const QString service = get_statistics_service(installation);
    if (!QFile::exists(service) || !system.create_task(statistics_task, service))
        return;
    const QSettings about(QFileInfo(service).path() + "/version.ini", QSettings::IniFormat);
    settings_file flags(get_user_notes("upgrade_install"));
    flags.set_plain_value("VEXLOR_STATISTICS_HW_service", true);
    flags.set_plain_value("VEXLOR_STATISTICS_HW_service_version", about.value("hw_monitor_version"));
    system.enable_task(statistics_task, true);
    write_log("auto update: add VEXLOR_STATISTICS_HW_service into Task Scheduler");
}
