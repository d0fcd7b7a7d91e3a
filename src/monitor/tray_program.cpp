#include "monitor/tray_program.h"

#include "contracts/ipc.h"
#include "contracts/run_record.h"
#include "foundation/debug_output.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "kit/message_box.h"
#include "monitor/kernel.h"
#include "monitor/lock_files.h"
#include "monitor/services/monitor_text.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"
#include "platform/processes.h"
#include "updates/update_options.h"

#include <QApplication>
#include <QDir>
#include <QThreadPool>

namespace
{
// Packages that were installed are of no more use.
void remove_install_packages()
{
    QDir folder(global_func_c::get_user_data_path() + "install/");
    if (!folder.exists())
        return;
    write_log("Try to remove install packages, path = " + folder.path());
    folder.removeRecursively();
}
} // namespace

tray_program::tray_program() = default;

tray_program::~tray_program()
{
    record_end();
    m_kernel.reset();
    write_log("monitor close");
}

bool tray_program::init()
{
    record_start();
    process_log().init_log(global_func_c::get_user_data_path(), "monitor");
    global_func_c::init();
    log_output(option::extended_log.read());
    write_log("void MainWindow::init() 1");
    if (is_being_upgraded())
        return false;
    write_log("void MainWindow::init() 2");
    write_log(QSysInfo::prettyProductName() + ' ' + QSysInfo::currentCpuArchitecture());
    QThreadPool::globalInstance()->start(remove_install_packages);
    QThreadPool::globalInstance()->start(
        [] { remove_stale_lock_files(global_func_c::get_user_data_path()); });
    forget_crashed_updates();

    write_log("void MainWindow::init() 3");
    create_tray_icon();
    write_log("void MainWindow::init() 4");
    const bool is_started_by_session = QCoreApplication::arguments().size() > 1;
    write_log(QString("Start Plexa Monitor from start_by_auto_start:%1").arg(int(is_started_by_session)));
    m_kernel.reset(new monitor_kernel_c);
    m_kernel->init();
    name_actions();
    connect(&m_kernel->host(), &service_host::language_changed, this, &tray_program::name_actions);
    write_log("void MainWindow::init() 6");
    global_func_c::install_alien_fx();
    global_func_c::install_parl();
    write_log("void MainWindow::init() 7");
    follow_session();
    write_log("void MainWindow::init() 11");
    return true;
}

// At the end of the session the configuration program is told to end, too. It first hands over what the user
// has applied, one device after the other. Who cannot wait for that says so a second time.
void tray_program::end()
{
    constexpr int time_for_the_next = 300, longest = 20000; // ms
    const CIPC_Server &clients = m_kernel->host().clients;
    if (std::exchange(m_is_ending, true) || !clients.is_applying())
        return close_monitor();
    connect(&clients, &CIPC_Server::client_left, this, &tray_program::close_monitor);
    connect(&clients, &CIPC_Server::answered, this, [this, &clients] {
        call_after(time_for_the_next, this, [this, &clients] {
            if (!clients.is_applying())
                close_monitor();
        });
    });
    call_after(longest, this, [this] { close_monitor(); });
}

void tray_program::create_tray_icon()
{
    m_menu.addAction({}, this, &tray_program::open_plexa);
    m_menu.addAction({}, this, &tray_program::close_monitor);
    name_actions();
    m_icon.show("://image/vexlor.ico", "VEXLOR Plexa");
}

void tray_program::name_actions()
{
    const QList<QAction *> actions = m_menu.actions();
    actions[0]->setText(get_monitor_text("Configuration"));
    actions[1]->setText(get_monitor_text("Exit"));
}

void tray_program::follow_session()
{
    connect(&m_session, &session_watcher::locked, this, [this] { m_kernel->on_lock_status(1); });
    connect(&m_session, &session_watcher::unlocked, this, [this] { m_kernel->on_lock_status(0); });
    connect(&m_session, &session_watcher::ending, this, [this] {
        constexpr int time_to_end = 60000; // ms; whoever is still there then was called back
        activate_drivers(false);
        call_after(time_to_end, this, [this] { activate_drivers(true); });
    });
    connect(&m_session, &session_watcher::sleeping, this,
        [] { write_log("PC going to sleep mode, PBT_APMSUSPEND"); });
    connect(&m_session, &session_watcher::woke_up, this, [this] {
        write_log("PC wake up, PBT_APMRESUMESUSPEND");
        activate_drivers(true);
    });
    connect(&m_session, &session_watcher::display_changed, this, [this](display_state state) {
        constexpr const char *names[] = {"OFF", "OPEN", "DIMMED"};
        write_log(QString("WM_POWERBROADCAST, on_os_power_status(MONITOR_%1)").arg(names[int(state)]));
        m_kernel->on_os_power_status(int(state));
    });
}

void tray_program::activate_drivers(bool active)
{
    m_kernel->devices().notify(&monitor_device_i::activate_driver_status, active);
}

void tray_program::open_plexa()
{
    m_kernel->open_plexa();
}

// Who works in the configuration program gets the warning there, with the keys.
void tray_program::tell_of_save_failure(const QString &reason)
{
    CIPC_Server &clients = m_kernel->host().clients;
    const QString front = QFileInfo(get_foreground_process_path()).fileName();
    if (clients.is_gui_connected() && front == "Vexlor_Plexa")
        return clients.share_with_gui(IPC_GUI, MSC_SAVE_FAILURE, reason.toUtf8());
    show_message_above_all(get_monitor_text("Warning"),
        get_monitor_text(
            "Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved "
            "when PLEXA ends.")
            .arg(global_func_c::get_maker_data_root(), reason));
}

void tray_program::close_monitor()
{
    QCoreApplication::quit();
}
