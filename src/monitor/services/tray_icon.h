#pragma once

#include <QApplication>
#include <QElapsedTimer>
#include <QSystemTrayIcon>

#include <functional>

// An icon in the notification area that acts on a double click. Some desktops tell of that as two clicks.
class tray_icon final : public QSystemTrayIcon
{
public:
    explicit tray_icon(std::function<void()> on_double_click)
    {
        connect(this, &QSystemTrayIcon::activated, this, [this, on_double_click](ActivationReason reason) {
            const bool is_second = reason == Trigger && m_last_click.isValid()
                && m_last_click.elapsed() < QApplication::doubleClickInterval();
            if (reason == DoubleClick || is_second) {
                m_last_click.invalidate();
                on_double_click();
            } else if (reason == Trigger) {
                m_last_click.start();
            }
        });
    }

private:
    QElapsedTimer m_last_click;
};
