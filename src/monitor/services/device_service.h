#pragma once

#include <QProcess>

class served_devices;
class monitor_ipc_server_i;

// The program that tells the monitor about the mouse, wherever the pointer is. It runs while a device with
// lighting is connected.
class device_service final : public QObject
{
public:
    device_service(const served_devices &devices, monitor_ipc_server_i &server);
    ~device_service() override;

    void follow_devices(); // starts or ends it, as they need it

private:
    void start();
    void stop();

    const served_devices &m_devices;
    monitor_ipc_server_i &m_server;
    QProcess m_program;
    bool m_is_ending = false;
};
