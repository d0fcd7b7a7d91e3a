#include "monitor/services/tray_icon.h"

#include <QApplication>

tray_icon::tray_icon(std::function<void()> on_double_click, QMenu *menu)
    : m_on_double_click(std::move(on_double_click))
    , m_menu(menu)
{
    connect(m_panel.get(), &panel_watcher::found, this, &tray_icon::make_icon, Qt::QueuedConnection);
}

void tray_icon::make_icon()
{
    m_panel.reset();
    m_icon = std::make_unique<QSystemTrayIcon>(QIcon(m_picture));
    connect(m_icon.get(), &QSystemTrayIcon::activated, this, &tray_icon::on_activated);
    m_icon->setContextMenu(m_menu);
    m_icon->setToolTip(m_tool_tip);
    m_icon->show();
}

void tray_icon::show(const QString &picture, const QString &tool_tip)
{
    m_tool_tip = tool_tip;
    const bool is_new = std::exchange(m_picture, picture) != picture;
    if (!m_icon)
        return;
    if (is_new) // the desktop redraws each time
        m_icon->setIcon(QIcon(picture));
    m_icon->setToolTip(tool_tip);
    m_icon->show();
}

// Some desktops tell of a double click as two clicks.
void tray_icon::on_activated(QSystemTrayIcon::ActivationReason reason)
{
    const bool is_second = reason == QSystemTrayIcon::Trigger && m_last_click.isValid()
        && m_last_click.elapsed() < QApplication::doubleClickInterval();
    if (reason == QSystemTrayIcon::DoubleClick || is_second) {
        m_last_click.invalidate();
        m_on_double_click();
    } else if (reason == QSystemTrayIcon::Trigger) {
        m_last_click.start();
    }
}
