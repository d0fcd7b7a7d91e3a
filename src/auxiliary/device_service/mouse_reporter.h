#pragma once

#include "contracts/record_channel.h"
#include "platform/input.h"

#include <QElapsedTimer>
#include <QRect>

#include <optional>

// Tells the monitor what the user does with the mouse, wherever the pointer is, and puts the pointer where
// the monitor wants it.
class mouse_reporter final : public QObject
{
    Q_OBJECT
public:
    mouse_reporter();

signals:
    void dismissed(); // the monitor has gone, or needs it no longer

private:
    void watch_mouse();
    void tell_button(mouse_button button, bool pressed, QPoint position);
    void tell_wheel(int steps, QPoint position);
    void tell(const device_service_event_t &event);
    void on_command(const QByteArray &bytes);

    record_channel m_monitor{"vexlor_monitor"};
    std::optional<input_watcher> m_mouse;
    QElapsedTimer m_wheel_told;
    QTimer m_heartbeat; // in the log
    QPoint m_pointer_before; // the monitor moved it
};
