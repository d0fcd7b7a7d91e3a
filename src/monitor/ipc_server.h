#pragma once

#include "contracts/record_channel.h"

#include <QMap>
#include <QPointer>

class monitor_kernel_c;

// The programs that talk to the monitor: the configuration program, the firmware-upgrade module, the device
// service, and whoever asks it to end. Each client says who it is, then records for it find their way.
class CIPC_Server final : public QObject, public monitor_ipc_server_i
{
    Q_OBJECT
public:
    explicit CIPC_Server(monitor_kernel_c &kernel);

    void *query_interface(const guid &id) override { return find_interface<monitor_ipc_server_i>(this, id); }
    void release() override { } // its life is the kernel's
    void send_data(int channel, const IPC_Command_Info &record) override;
    void send_data(int channel, const QByteArray &bytes) override;
    bool is_gui_connected() override { return is_connected(IPC_GUI); }
    bool is_connected(int channel) override { return !m_clients.value(channel).isNull(); }
    void disconnect(int channel) override;

private:
    record_channel *client_for(int channel) const;
    void on_message(record_channel *client, const ipc_message &message);
    void on_gui_message(record_channel *client, const ipc_message &message);
    void on_updater_message(record_channel *client, const ipc_message &message);
    void on_device_service_message(record_channel *client, const ipc_message &message);
    void on_product_message(const ipc_data_s &record);
    void on_disconnected(record_channel *client);

    monitor_kernel_c &m_kernel;
    QMap<int, QPointer<record_channel>> m_clients; // by the channels that they have named
    record_server m_server;
};
