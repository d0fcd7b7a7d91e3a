#pragma once

#include <QCoreApplication>
#include <QDBusUnixFileDescriptor>

#include <functional>

enum class display_state { off = 0, on = 1, dimmed = 2 };

// Tells what happens to the user's session. A source that this computer lacks stays silent.
class session_watcher final : public QObject
{
    Q_OBJECT
public:
    session_watcher();
    bool is_locked() const { return m_is_locked; }

signals:
    void locked(); // the lock screen is up, or another user's session has taken the desk
    void unlocked();
    void sleeping(); // the system waits until the slots have returned, for a few seconds at most
    void woke_up();
    void ending(); // the user logs off or the computer shuts down; the system waits here, too
    void display_changed(display_state state);

private slots:
    void read_session();
    void on_prepare_for_sleep(bool begins);
    void on_prepare_for_shutdown(bool begins);

private:
    void hold_system();
    void read_display();

    QDBusUnixFileDescriptor m_hold; // while it is open the system waits with sleep and shut-down
    display_state m_display = display_state::on;
    bool m_is_locked = false;
};

// Requests to the system, which may refuse them; that is not reported.
void lock_session();
void log_off();
void power_off();
void restart_computer();
void suspend();
void hibernate();

// To be called first in a program, before it opens a file: from then on it lives on when who reads its output
// has gone or was never there, and without the desktop's session manager.
void outlive_peers();

// The event loop ends in order when the system or the user ends the program from outside, or the program does
// what it has to do instead.
void quit_on_termination(const std::function<void()> &quit = &QCoreApplication::quit);

// At login some desktops start again what ran at the last logout. They leave this program out: the suite
// starts it when it is wanted.
void stay_out_of_saved_session();

// The user's session ends only after work that must not be cut short. The program's windows stay open for it.
void hold_logout_while(QObject *owner, const std::function<bool()> &is_busy);
