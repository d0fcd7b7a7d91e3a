#include "devices/base/device_worker.h"
#include "foundation/product_registry.h"
#include "foundation/run_guard.h"
#include "foundation/save_ini.h"
#include "foundation/system_helpers.h"
#include "kit/save_failures.h"
#include "kit/style.h"
#include "monitor/tray_program.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "platform/crash_report.h"
#include "platform/desktop.h"
#include "platform/processes.h"
#include "platform/session.h"

#include <QApplication>

// The session starts the monitor with "0"; then the user may not want it.
static bool may_start(const QStringList &arguments)
{
    bool is_wanted = true;
    if (arguments.value(1) == "0")
        read_setting(suite_settings_path(), "AutoStart", is_wanted);
    return is_wanted;
}

int main(int argc, char **argv)
{
    outlive_peers();
    RunGuard guard("VexlorPlexaMonitor");
    if (!guard.acquire_instance())
        return 0;
    give_back_large_blocks();
    apply_scale_factor();
    use_plain_x11();
    QApplication application(argc, argv);
    QApplication::setQuitOnLastWindowClosed(false);
    stay_out_of_saved_session();
    global_func_c::make_user_data_private();
    report_crashes(global_func_c::get_user_data_path() + "log/", "MONITOR");
    bring_back_settings();
    if (!may_start(application.arguments()))
        return 0;

    int result = 0;
    {
        load_style();
        tray_program window;
        watch_save_failures([window = QPointer(&window)](const QString &reason) {
            if (window)
                window->tell_of_save_failure(reason);
        });
        quit_on_termination([&window] { window.end(); });
        if (window.init())
            result = QApplication::exec();
    }
    device_worker::wait_for_all(2000); // the devices hear that they are on their own now
    return result;
}
