#include "auxiliary/common/suite_programs.h"

#include "contracts/record_channel.h"
#include "foundation/firmware_guard.h"
#include "foundation/log.h"
#include "foundation/system_helpers.h"

#include <QEventLoop>

bool stop_suite_processes(const QStringList &further_programs)
{
    firmware_guard guard;
    guard.wait_and_keep_writers_out();
    const auto stop = [](const QString &program) {
        const bool is_gone = find_and_stop_process(program, false);
        if (!is_gone)
            write_log(QString("Stop %1 failed.").arg(program), false);
        return is_gone;
    };
    const QStringList programs = {gui_program, monitor_program, recovery_tool, "privagent.exe",
        "set_scale_factor.exe", "taskcloser.exe", "Vexlor_process_service.exe"};
    if (!std::ranges::all_of(further_programs + programs, stop))
        return false;
    stop("Vexlor_Waves_Driver.exe"); // it stands in nobody's way
    return true;
}

bool dismiss_monitor(int limit_ms)
{
    if (!is_process_running(monitor_program))
        return true;
    firmware_guard guard;
    guard.wait_and_keep_writers_out();
    QEventLoop waiting;
    record_channel monitor("vexlor_monitor");
    QObject::connect(&monitor, &record_channel::connected, [&monitor] {
        write_log("Monitor LocalServer connected!", false);
        monitor.send(IPC_QUIT, 0);
    });
    QObject::connect(&monitor, &record_channel::disconnected, [&waiting] {
        write_log("Monitor LocalServer disconnected!", false);
        waiting.exit(0);
    });
    call_after(limit_ms, &waiting, [&waiting] { waiting.exit(1); });
    return waiting.exec() == 0;
}
