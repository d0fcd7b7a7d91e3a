#pragma once

#include "contracts/record_channel.h"
#include "foundation/share_memory.h"

#include <QMap>
#include <QPointer>

#include <functional>
#include <map>

// A record of a client, and what came behind it.
struct client_request {
    ipc_data_s record;
    QByteArray extra;

    int number() const; // the language or the product type that some commands bring along
    QByteArray shared_data() const { return read_share_memory(record.text()); }
};

// The programs that talk to the monitor: the configuration program, the firmware-upgrade module, the device
// service, and whoever asks it to end. Each client says who it is, then records for it find their way.
// The server acts on no command itself; whoever does says so once:
//
//     clients.on_command(IPC_GUI, CSC_START_SEARCH_UPDATE, this, [this](auto &) { search(); });
class CIPC_Server final : public QObject, public monitor_ipc_server_i
{
    Q_OBJECT
public:
    CIPC_Server();

    static constexpr int any_product = -1; // as a channel
    static constexpr int other_commands = -1; // those of the channel for which nobody else has asked
    using handler = std::function<void(const client_request &)>;
    void on_command(int channel, int command, QObject *owner, handler act); // as long as the owner lives
    void dispatch(const client_request &request);

    void share_with_gui(int channel, int command, const QByteArray &bytes); // in a shared block

    void *query_interface(const guid &id) override { return find_interface<monitor_ipc_server_i>(this, id); }
    void release() override { } // its life is the kernel's
    void send_data(int channel, const IPC_Command_Info &record) override;
    void send_data(int channel, const QByteArray &bytes) override;
    bool is_gui_connected() override { return is_connected(IPC_GUI); }
    bool is_connected(int channel) override { return !m_clients.value(channel).isNull(); }
    void disconnect(int channel) override;
    bool is_applying() const { return m_unanswered > 0; } // what the configuration program has sent

signals:
    void answered(); // the last apply or reset of the configuration program
    void client_joined(int channel);
    void client_left(int channel);

private:
    struct route {
        QPointer<QObject> owner;
        handler act;
    };

    record_channel *client_for(int channel) const;
    void on_message(record_channel *client, const ipc_message &message);
    void on_disconnected(record_channel *client);

    std::map<std::pair<int, int>, std::vector<route>> m_routes; // by channel and command
    QMap<int, QPointer<record_channel>> m_clients; // by the channels that they have named
    share_memory_pool_c m_pool;
    int m_unanswered = 0; // applies and resets
    record_server m_server;
};
