#pragma once

#include "foundation/component_registry.h"
#include "monitor/services/tray_icon.h"
#include "platform/session.h"

#include <QMenu>

class monitor_kernel_c;

// The monitor as the user and the system see it: an icon in the notification area, and what happens to the
// session. It shows no window.
class tray_program final : public QObject
{
    Q_OBJECT
public:
    tray_program();
    ~tray_program() override;

    // False when the upgrade installer is at work and the monitor must make room.
    bool init();

    void end(); // because the system or the user wants it from outside
    void tell_of_save_failure(const QString &reason);

public slots:
    void close_monitor();
    void open_plexa();

private:
    void create_tray_icon();
    void name_actions(); // in the user's language
    void follow_session();
    void activate_drivers(bool active);

    QMenu m_menu;
    tray_icon m_icon{[this] { open_plexa(); }, &m_menu};
    session_watcher m_session;
    bool m_is_ending = false;
    component_ptr<monitor_kernel_c> m_kernel;
};
