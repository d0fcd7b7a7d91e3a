#include "auxiliary/common/system_steps.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/save_ini.h"
#include "foundation/system_helpers.h"
#include "persistence/settings.h"

QString get_statistics_service(const QString &installation)
{
    return native_file_name(
        installation + "data/" + global_func_c::get_alias_name(product::mobile_app) + "/PlexaHW_Service.exe");
}

void remove_statistics_task(system_setup &system)
{
    settings_file flags(get_user_notes("upgrade_install"));
    flags.set_plain_value("VEXLOR_STATISTICS_HW_service", false);
    flags.set_plain_value("VEXLOR_STATISTICS_HW_service_version", -1);
    system.remove_task(statistics_task);
    find_and_stop_process("PlexaHW_Service.exe", false);
}

bool remove_drivers(system_setup &system, const QString &hardware_id)
{
    const QVector<system_setup::driver> drivers = system.find_drivers(hardware_id);
    const auto removed =
        std::ranges::count_if(drivers, [&](const auto &one) { return system.remove_driver(one); });
    return removed > 0 && removed == drivers.size();
}

// Others build that chip into their products, too, and bring drivers of their own.
bool remove_cmedia_fwu_driver(system_setup &system)
{
    const QVector<system_setup::driver> drivers = system.find_drivers(R"(USB\VID_0D8C&PID_0018)");
    write_log(drivers.isEmpty() ? "CMEDIA fw update driver didn't exist. output:No matching devices found."
                                : "CMEDIA fw update driver exist, try to remove it.");
    bool has_removed = false, has_failed = false;
    for (const system_setup::driver &driver : drivers) {
        write_log("Try to remove node " + driver.node);
        if (driver.manufacturer.compare("C-MEDIA", Qt::CaseInsensitive) != 0) {
            write_log("CMEDIA manufacturer didn't exist. output:" + driver.manufacturer);
        } else if (driver.package.isEmpty()) {
            write_log("Can't find CMEDIA fw update driver INF.");
        } else if (system.remove_driver(driver)) {
            write_log(QString("Remove CMEDIA fw update driver finish. %1, 1").arg(driver.package));
            has_removed = true;
        } else {
            write_log("Remove CMEDIA fw update driver node failed.");
            has_failed = true;
        }
    }
    return has_removed && !has_failed;
}
