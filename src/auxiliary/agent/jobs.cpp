#include "auxiliary/agent/jobs.h"

#include "auxiliary/agent/elevated_jobs.h"
#include "auxiliary/agent/headset_driver.h"
#include "auxiliary/common/administrator.h"
#include "auxiliary/common/suite_programs.h"
#include "auxiliary/common/system_steps.h"
#include "foundation/firmware_guard.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "foundation/ui_text.h"
#include "kit/requests.h"
#include "persistence/settings.h"
#include "platform/device_watcher.h"

#include <QFileInfo>

#include <unistd.h>

std::optional<received_request> take_request()
{
    write_log("Privagent init");
    const QString path = global_func_c::get_user_data_path() + "request/PLEXA.ini";
    const std::optional<received_request> request = read_request(path, geteuid());
    write_log(request ? QString("Load uac file, path = %1, kind = %2").arg(path).arg(request->kind())
                      : QString("Uac file missing, path = %1").arg(path));
    return request;
}

bool needs_window(privagent_kind_e kind)
{
    return kind == PK_INSTALL_HEADSET_AUDIO_DRIVER || kind == PK_REMOVE_CMEDIA_FWU_DRIVER;
}

static void uninstall_modules(const QVector<int> &types)
{
    if (types.isEmpty())
        return write_log("Remove module failed, path can't be empty!");
    sleep_ms(200); // the program that asked stores what it has changed
    stop_suite_processes();
    sleep_ms(1000);
    if (QFileInfo(global_func_c::get_data_path()).isWritable())
        remove_modules(types, [](const QString &text) { write_log(text); });
    else
        run_as_administrator(get_app_dir(), PK_UNINSTALL_MODULES);
    start_program("Vexlor_Plexa");
}

static void switch_statistics(system_setup &system, bool on)
{
    const QString service = get_statistics_service(get_app_dir());
    if (!QFile::exists(service))
        return;
    if (on)
        system.create_task(statistics_task, service);
    system.enable_task(statistics_task, on);
    if (!on)
        find_and_stop_process("PlexaHW_Service.exe", false);
    write_log(on ? "enable_VEXLOR_statistics_HW" : "disable_VEXLOR_statistics_HW");
}

static void reinstall_driver(const QString &step, privagent_kind_e kind)
{
    const std::optional<update_failure> result = run_as_administrator(get_app_dir(), kind);
    if (!result)
        note_refusal(kind);
    write_log(step + (result == update_failure::none ? " done" : " failed"));
}

// The program comes back as the user, too: his rights to the devices are all that it needs.
static void restart(const QString &program, const QStringList &arguments = {})
{
    {
        firmware_guard guard;
        guard.wait_and_keep_writers_out();
        find_and_stop_process(program, false);
    }
    sleep_ms(1000);
    start_program(QFileInfo(program).completeBaseName(), arguments);
}

static void start_recover_tool(const agent_request &values)
{
    QStringList device;
    for (const char *key : {"vid", "pid", "type"})
        device += QString::number(quint16(values.value(key)));
    write_log(QString("Load auto burn vid: %1, pid: %2, type: %3, path: %4")
                  .arg(device[0], device[1], device[2], get_public_ini_path()));
    restart(recovery_tool, device);
}

static void remove_update_driver(system_setup &system)
{
    write_log("Checking CMEDIA fw update driver exist or not.");
    const bool is_plugged = !attached_devices(0x0D8C, 0x0018).isEmpty();
    if (!remove_cmedia_fwu_driver(system) || !is_plugged)
        return;
    write_log("Notify the user to replug headset");
    constexpr int information = 3648, heading = 3649, please_replug = 3650;
    request_fm_c().request(
        get_ui_text(information), {}, {}, get_ui_text(heading), get_ui_text(please_replug), true);
}

void perform_request(const received_request &request, system_setup &system)
{
    switch (request.kind()) {
    case PK_UNINSTALL_MODULES:
        return uninstall_modules(request.modules());
    case PK_ENABLE_HW_STATISTICS:
    case PK_DISABLE_HW_STATISTICS:
        return switch_statistics(system, request.kind() == PK_ENABLE_HW_STATISTICS);
    case PK_REINSTALL_SCPVBUS_DRIVER:
        return reinstall_driver("install_ScpVBus_driver", request.kind());
    case PK_REINSTALL_VIRTUAL_HID_DRIVER:
        reinstall_driver("install_virtual_hid_driver", request.kind());
        write_agent_request(PK_NONE);
        return;
    case PK_INSTALL_HEADSET_AUDIO_DRIVER:
        offer_headset_driver(request.values.value("requesting_type"), system);
        write_agent_request(PK_NONE, {{"requesting_type", -1}});
        return;
    case PK_RESTART_GUI_ELEVATED:
        return restart(gui_program);
    case PK_START_RECOVER_TOOL:
        return start_recover_tool(request.values);
    case PK_REMOVE_CMEDIA_FWU_DRIVER:
        return remove_update_driver(system);
    default:
        return;
    }
}
