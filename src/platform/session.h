#pragma once

#include <QObject>

class QTimer;

enum class display_state { off = 0, on = 1, dimmed = 2 };

// Tells what happens to the user's session. A source that this computer lacks stays silent.
class session_watcher final : public QObject
{
    Q_OBJECT
public:
    explicit session_watcher(QObject *parent = nullptr);
    bool is_locked() const { return m_is_locked; }

signals:
    void locked(); // the lock screen is up, or another user's session has taken the desk
    void unlocked();
    void sleeping(); // the computer waits a few seconds for the slots to finish
    void woke_up();
    void ending(); // shut-down or log-off; the same holds
    void display_changed(display_state state);

private slots:
    void read_session();
    void on_screen_saver(bool active);
    void on_prepare_for_sleep(bool begins);
    void on_prepare_for_shutdown(bool begins);

private:
    void hold_power_changes();
    void update_locked();
    void read_display();

    QTimer *m_display_timer = nullptr;
    display_state m_display = display_state::on;
    int m_hold = -1; // while it is open the system waits with sleep and shut-down
    bool m_is_elsewhere = false;
    bool m_has_screen_saver = false;
    bool m_is_locked = false;
};

// Requests to the system. It may refuse, which is not reported.
void lock_session();
void log_off();
void power_off();
void restart_computer();
void suspend();
void hibernate();
void switch_display(bool on);

// Ends the event loop in order when the system or the user ends the program from outside.
void quit_on_termination();
