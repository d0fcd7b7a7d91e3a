// patchrunner installs the packages that the configuration program has unpacked around it. It runs as the
// user, ends the suite, renews its files and then the devices' firmware, and starts the suite again: after a
// failure the old one.

#include "auxiliary/common/helper_desk.h"
#include "auxiliary/common/suite_programs.h"
#include "auxiliary/installer/firmware_queue.h"
#include "auxiliary/installer/install_steps.h"
#include "auxiliary/installer/progress_window.h"
#include "foundation/firmware_guard.h"
#include "foundation/log.h"
#include "foundation/run_guard.h"
#include "foundation/system_helpers.h"
#include "kit/message_box.h"
#include "kit/windows.h"
#include "platform/desktop.h"
#include "platform/session.h"
#include "platform/system_setup.h"
#include "updates/update_options.h"

#include <QApplication>
#include <QtConcurrent>

static constexpr int update_title = 443, firmware_failed = 3627;

static void end_monitor()
{
    if (dismiss_monitor(5000))
        return;
    write_log("Stop Vexlor_Plexa_Monitor.exe failed. Try to force close it.");
    firmware_guard guard;
    guard.wait_and_keep_writers_out();
    write_log(find_and_stop_process(monitor_program, false)
            ? "Force close Vexlor_Plexa_Monitor.exe successed."
            : "Force close Vexlor_Plexa_Monitor.exe failed.");
}

// Gives what the user has to be told, if anything. No device gets firmware for a suite that is not installed.
static QStringList install(const install_places &places)
{
    firmware_queue firmware(places.packages());
    CUpdate_Progress window(firmware);
    system_setup system;
    QFutureWatcher<update_failure> files;
    QObject::connect(&files, &QFutureWatcherBase::finished, [&] {
        if (files.result() != update_failure::none)
            return window.accept();
        window.set_install_done();
        firmware.start();
    });
    files.setFuture(QtConcurrent::run([&] { return run_install(places, system); }));
    window.exec();

    if (files.result() != update_failure::none)
        return {get_ui_text(get_failure_text(files.result()))};
    remove_update_files();
    QStringList troubles;
    for (const int type : firmware.failures())
        troubles += get_ui_text(firmware_failed).arg(global_func_c::get_disp_name(type));
    return troubles;
}

static void finish_install(const install_places &places)
{
    option::install_finished.write(true);
    if (!is_process_running(monitor_program))
        QFile::remove(places.user_data + "setting/monitor.ini");
}

static void start_suite(const install_places &places)
{
    const QString gui = places.installation + native_file_name(gui_program);
    start_detached(gui);
    write_log("Auto update process finish, reaty to open Plexa : " + gui);
}

// The window that was just started would cover an ordinary message.
static void tell(const QStringList &troubles)
{
    message_box box(get_ui_text(update_title), troubles.join('\n'));
    box.setWindowFlag(Qt::WindowStaysOnTopHint);
    box.adjustSize();
    place_over_main_window(&box);
    box.exec();
}

int main(int count, char **arguments)
{
    outlive_peers();
    RunGuard guard(installer_guard);
    if (!guard.acquire_instance())
        return 0;
    apply_scale_factor();
    use_plain_x11();
    const QApplication application(count, arguments);
    QApplication::setQuitOnLastWindowClosed(false);
    global_func_c::init();
    const install_places places = read_hand_over();
    if (!places.are_sound()) {
        qWarning("patchrunner is started by the settings dialog, which tells it what to install where.");
        return 1;
    }
    process_log().init_log(places.user_data, "upgrade_install");
    option::install_finished.write(false);
    const helper_desk desk;
    bool is_ending = false; // what is being written gets whole first
    quit_on_termination([&is_ending] {
        is_ending = true;
        QCoreApplication::quit();
    });

    end_monitor();
    const QStringList troubles = install(places);
    finish_install(places);
    if (is_ending)
        return 0;
    start_suite(places);
    if (!troubles.isEmpty())
        tell(troubles);
    return 0;
}
