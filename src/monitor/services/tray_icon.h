#pragma once

#include "platform/panel_watcher.h"

#include <QElapsedTimer>
#include <QSystemTrayIcon>

#include <functional>

class QMenu;

// An icon in the notification area that acts on a double click.
class tray_icon final : public QObject
{
public:
    explicit tray_icon(std::function<void()> on_double_click, QMenu *menu = nullptr);

    void show(const QString &picture, const QString &tool_tip);

private:
    void make_icon();
    void on_activated(QSystemTrayIcon::ActivationReason reason);

    const std::function<void()> m_on_double_click;
    QMenu *const m_menu;
    QString m_picture;
    QString m_tool_tip;
    QElapsedTimer m_last_click;

    // Qt decides once, at the first icon of a program, which of the two kinds of panels it serves.
    std::unique_ptr<panel_watcher> m_panel = std::make_unique<panel_watcher>(); // until it is found
    std::unique_ptr<QSystemTrayIcon> m_icon; // from then on
};
