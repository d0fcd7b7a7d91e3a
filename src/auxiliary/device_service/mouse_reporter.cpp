#include "auxiliary/device_service/mouse_reporter.h"

#include "foundation/log.h"
#include "persistence/stream.h"
#include "platform/clock.h"

#include <QCursor>

static QPoint centre_of(const QRect &place)
{
    return place.topLeft() + QPoint(place.width() / 2, place.height() / 2);
}

mouse_reporter::mouse_reporter()
{
    connect(&m_heartbeat, &QTimer::timeout, [] { write_log("log_timer_trigger", false); });
    m_heartbeat.start(real_ms(60000));
    connect(&m_monitor, &record_channel::connected, this, [this] {
        write_log("socket_connected");
        m_monitor.send(IPC_DEVICE_SERVICE, CSC_SOCKET_CONNECTED);
        watch_mouse();
    });
    connect(&m_monitor, &record_channel::received, this,
        [this](const ipc_message &message) { on_command(message.bytes); });
    connect(&m_monitor, &record_channel::disconnected, this, [this] {
        write_log("socket_disconnected");
        emit dismissed();
    });
}

void mouse_reporter::watch_mouse()
{
    m_mouse.emplace(input_watcher::buttons | input_watcher::moves);
    if (!m_mouse->is_watching())
        write_log("Hook mouse failed ");
    connect(&*m_mouse, &input_watcher::button_pressed, this,
        [this](mouse_button button, QPoint position) { tell_button(button, true, position); });
    connect(&*m_mouse, &input_watcher::button_released, this,
        [this](mouse_button button, QPoint position) { tell_button(button, false, position); });
    connect(&*m_mouse, &input_watcher::wheel_turned, this, &mouse_reporter::tell_wheel);
    connect(&*m_mouse, &input_watcher::pointer_moved, this,
        [this](QPoint position) { tell({.kind = DSE_MOVE, .x = position.x(), .y = position.y()}); });
}

void mouse_reporter::tell_button(mouse_button button, bool pressed, QPoint position)
{
    static constexpr struct {
        mouse_button button;
        int down; // up is the next number
    } numbers[] = {{mouse_button::left, 0x201}, {mouse_button::right, 0x204}, {mouse_button::middle, 0x207}};
    for (const auto &number : numbers)
        if (number.button == button)
            tell({.kind = DSE_BUTTON,
                .pressed = pressed,
                .value = number.down + !pressed,
                .x = position.x(),
                .y = position.y()});
}

// While the wheel turns quickly, only one step in a while is reported.
void mouse_reporter::tell_wheel(int steps, QPoint position)
{
    constexpr int pause = 50; // ms
    constexpr int step = 120 << 16;
    if (m_wheel_told.isValid() && m_wheel_told.elapsed() < pause)
        return;
    m_wheel_told.start();
    tell({.kind = DSE_WHEEL, .pressed = true, .value = steps * step, .x = position.x(), .y = position.y()});
}

void mouse_reporter::tell(const device_service_event_t &event)
{
    constexpr quint32 brings_event = 1;
    m_monitor.send(IPC_DEVICE_SERVICE, brings_event, {}, write_all(event));
}

void mouse_reporter::on_command(const QByteArray &bytes)
{
    record_reader in(bytes);
    qint32 command = 0;
    QRect place;
    bool is_wanted = false;
    in >> command;
    write_log(QString("socket_read_data, cmd = %1").arg(command));
    if (command == MSC_CLOSE_VEXLOR_DEVICE_SERVICE)
        emit dismissed();
    if (command != MSC_MAGIC_STICK)
        return;
    in >> place >> is_wanted;
    if (!in.good())
        return;
    if (is_wanted)
        m_pointer_before = QCursor::pos();
    QCursor::setPos(is_wanted ? centre_of(place) : m_pointer_before);
}
