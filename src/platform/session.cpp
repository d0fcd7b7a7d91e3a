#include "platform/session.h"
#include "platform/clock.h"
#include "platform/processes.h"
#include "platform/x_display.h"

#include <QDBusConnection>
#include <QDBusConnectionInterface>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QGuiApplication>
#include <QSessionManager>
#include <QSocketNotifier>
#include <QTimer>

#include <csignal>
#include <fcntl.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <X11/ICE/ICElib.h>
#include <X11/Xlib.h>
#include <X11/extensions/dpms.h>

static const QString login = "org.freedesktop.login1";
static const QString login_path = "/org/freedesktop/login1";
static const QString own_session = "/org/freedesktop/login1/session/auto";

static QDBusPendingCall call(const QDBusConnection &bus, const QString &service, const QString &path,
    const QString &interface, const QString &method, const QVariantList &arguments)
{
    QDBusMessage message = QDBusMessage::createMethodCall(service, path, interface, method);
    message.setArguments(arguments);
    return bus.asyncCall(message);
}

static QDBusPendingCall call_manager(const QString &method, const QVariantList &arguments)
{
    return call(QDBusConnection::systemBus(), login, login_path, login + ".Manager", method, arguments);
}

static QDBusPendingCall call_session(const QString &method)
{
    return call(QDBusConnection::systemBus(), login, own_session, login + ".Session", method, {});
}

static bool tells_display_state(Display *display)
{
    int event = 0, error = 0;
    return display && DPMSQueryExtension(display, &event, &error) && DPMSCapable(display);
}

session_watcher::session_watcher()
{
    QDBusConnection bus = QDBusConnection::systemBus();
    if (bus.isConnected()) {
        bus.connect(login, QString(), "org.freedesktop.DBus.Properties", "PropertiesChanged",
            {login + ".Session"}, QString(), this, SLOT(read_session()));
        bus.connect(
            login, login_path, login + ".Manager", "PrepareForSleep", this, SLOT(on_prepare_for_sleep(bool)));
        bus.connect(login, login_path, login + ".Manager", "PrepareForShutdown", this,
            SLOT(on_prepare_for_shutdown(bool)));
        read_session();
        hold_system();
    }
    if (qobject_cast<QGuiApplication *>(qApp))
        connect(qGuiApp, &QGuiApplication::commitDataRequest, this, &session_watcher::ending);

    x_display display;
    if (tells_display_state(display)) { // the display server does not tell by itself
        auto *timer = new QTimer(this);
        connect(timer, &QTimer::timeout, this, &session_watcher::read_display);
        timer->start(real_ms(2000));
    }
}

void session_watcher::read_session()
{
    const QDBusPendingCall answer = call(QDBusConnection::systemBus(), login, own_session,
        "org.freedesktop.DBus.Properties", "GetAll", {login + ".Session"});
    auto *watcher = new QDBusPendingCallWatcher(answer, this);
    connect(watcher, &QDBusPendingCallWatcher::finished, this, [this, watcher] {
        watcher->deleteLater();
        const QDBusPendingReply<QVariantMap> session = *watcher;
        if (session.isError())
            return;
        const bool is_locked =
            session.value().value("LockedHint").toBool() || !session.value().value("Active", true).toBool();
        if (is_locked == m_is_locked)
            return;
        m_is_locked = is_locked;
        if (is_locked)
            emit locked();
        else
            emit unlocked();
    });
}

void session_watcher::hold_system()
{
    auto *watcher = new QDBusPendingCallWatcher(call_manager("Inhibit",
                                                    {"sleep:shutdown", QCoreApplication::applicationName(),
                                                        "Devices receive their last settings", "delay"}),
        this);
    connect(watcher, &QDBusPendingCallWatcher::finished, this, [this, watcher] {
        watcher->deleteLater();
        const QDBusPendingReply<QDBusUnixFileDescriptor> hold = *watcher;
        if (!hold.isError())
            m_hold = hold.value();
    });
}

void session_watcher::on_prepare_for_sleep(bool begins)
{
    if (begins) {
        emit sleeping();
        m_hold = QDBusUnixFileDescriptor();
    } else {
        hold_system();
        emit woke_up();
    }
}

void session_watcher::on_prepare_for_shutdown(bool begins)
{
    if (begins) {
        emit ending();
        m_hold = QDBusUnixFileDescriptor();
    } else { // called off
        hold_system();
    }
}

void session_watcher::read_display()
{
    CARD16 level = DPMSModeOn;
    BOOL enabled = False;
    {
        x_display display;
        DPMSInfo(display, &level, &enabled);
    }
    const display_state state = enabled && level != DPMSModeOn ? display_state::off : display_state::on;
    if (state == m_display)
        return;
    m_display = state;
    emit display_changed(state);
}

void lock_session()
{
    call_session("Lock");
}

// The desktop closes its programs in order; without one that can, the session is ended.
void log_off()
{
    struct desktop {
        QString service, path, interface, method;
        QVariantList arguments;
    };
    static const desktop desktops[] = {
        {"org.gnome.SessionManager", "/org/gnome/SessionManager", "org.gnome.SessionManager", "Logout", {1u}},
        {"org.kde.Shutdown", "/Shutdown", "org.kde.Shutdown", "logout", {}},
        {"org.xfce.SessionManager", "/org/xfce/SessionManager", "org.xfce.Session.Manager", "Logout",
            {false, true}},
    };
    const QDBusConnection bus = QDBusConnection::sessionBus();
    for (const desktop &one : desktops)
        if (bus.isConnected() && bus.interface()->isServiceRegistered(one.service)) {
            call(bus, one.service, one.path, one.interface, one.method, one.arguments);
            return;
        }
    call_session("Terminate");
}

void power_off()
{
    call_manager("PowerOff", {true});
}

void restart_computer()
{
    call_manager("Reboot", {true});
}

void suspend()
{
    call_manager("Suspend", {true});
}

void hibernate()
{
    call_manager("Hibernate", {true});
}

// Left to itself the library ends the program. Qt goes on listening to the connection, which is silent from
// now on: an epoll without sources never has anything to read, and refuses what is written.
static void outlive_session_manager(IceConn connection)
{
    qWarning("The session manager has gone");
    const int silence = epoll_create1(EPOLL_CLOEXEC);
    dup3(silence, IceConnectionNumber(connection), O_CLOEXEC);
    close(silence);
}

// What is written to a closed output would go into whatever file has got its number.
static void open_missing_standard_streams()
{
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        if (fcntl(stream, F_GETFD) < 0)
            (void)open("/dev/null", O_RDWR); // gets the lowest free number: this one
}

void outlive_peers()
{
    open_missing_standard_streams();
    signal(SIGPIPE, SIG_IGN);
    IceSetIOErrorHandler(outlive_session_manager);
}

static int termination_event = -1;
static volatile pid_t termination_sender = 0;

void quit_on_termination(const std::function<void()> &quit)
{
    termination_event = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
    auto *notifier = new QSocketNotifier(termination_event, QSocketNotifier::Read, qApp);
    QObject::connect(notifier, &QSocketNotifier::activated, qApp, [quit] {
        eventfd_t requests;
        eventfd_read(termination_event, &requests);
        qInfo("Asked to end by process %d %s", termination_sender,
            qPrintable(program_of_process(termination_sender)));
        quit();
    });
    struct sigaction action = {};
    action.sa_flags = SA_SIGINFO | SA_RESTART;
    action.sa_sigaction = [](int, siginfo_t *info, void *) {
        termination_sender = info->si_pid;
        eventfd_write(termination_event, 1);
    };
    for (const int number : {SIGTERM, SIGINT, SIGHUP})
        sigaction(number, &action, nullptr);
}

void stay_out_of_saved_session()
{
    QObject::connect(qGuiApp, &QGuiApplication::saveStateRequest, qGuiApp,
        [](QSessionManager &manager) { manager.setRestartHint(QSessionManager::RestartNever); });
}

void hold_logout_while(QObject *owner, const std::function<bool()> &is_busy)
{
    // Qt would try to close the windows first, and call off the logout for one that stays.
    QGuiApplication::setFallbackSessionManagementEnabled(false);
    QObject::connect(qGuiApp, &QGuiApplication::commitDataRequest, owner, [is_busy] {
        while (is_busy())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    });
}
