#include "monitor/base/ipc_server.h"

#include "foundation/custom_event.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"

#include <QtEndian>

// What some records bring along: a language, a product type, or an event of the device service.
static int extra_size(const ipc_data_s &record)
{
    constexpr int byte_array = -1;
    const quint32 command = record.command;
    switch (record.product_type) {
    case IPC_GUI:
        if (command == CSC_CHANGE_LANGUAGE)
            return sizeof(qint32);
        return command == CSC_START_FIRMWARE_UPDATE || command == CSC_FINISH_FIRMWARE_UPDATE ? sizeof(qint16)
                                                                                             : 0;
    case IPC_FIRMWARE:
        return command == FUC_START_FIRMWARE_UPDATE || command == FUC_FINISH_FIRMWARE_UPDATE ? sizeof(qint16)
                                                                                             : 0;
    case IPC_DEVICE_SERVICE:
        return command == CSC_SOCKET_CONNECTED ? 0 : byte_array;
    }
    return 0;
}

static bool is_greeting(const ipc_data_s &record)
{
    const int channel = record.product_type;
    if (channel == IPC_FIRMWARE)
        return record.command == FUC_SOCKET_CONNECTED;
    return (channel == IPC_GUI || channel == IPC_DEVICE_SERVICE) && record.command == CSC_SOCKET_CONNECTED;
}

static bool is_product(int channel)
{
    constexpr int others[] = {IPC_GUI, IPC_QUIT, IPC_FIRMWARE, IPC_QUIT_TOO, IPC_PARL, IPC_DEVICE_SERVICE};
    return std::ranges::count(others, channel) == 0;
}

int client_request::number() const
{
    if (extra.size() == sizeof(qint16))
        return qFromBigEndian<qint16>(extra.constData());
    return extra.size() == sizeof(qint32) ? qFromBigEndian<qint32>(extra.constData()) : 0;
}

CIPC_Server::CIPC_Server()
    : m_server("vexlor_monitor", extra_size)
{
    connect(&m_server, &record_server::joined, this, [this](record_channel *client) {
        connect(client, &record_channel::received, this,
            [this, client](const ipc_message &message) { on_message(client, message); });
        connect(client, &record_channel::disconnected, this, [this, client] { on_disconnected(client); });
    });
}

// Records for a product go to the configuration program.
record_channel *CIPC_Server::client_for(int channel) const
{
    const bool has_its_own = channel == IPC_FIRMWARE || channel == IPC_DEVICE_SERVICE;
    return m_clients.value(has_its_own ? channel : IPC_GUI);
}

void CIPC_Server::send_data(int channel, const IPC_Command_Info &record)
{
    if (record_channel *client = client_for(channel))
        client->send(quint16(channel), quint32(record.command), record.text);
    if (channel == IPC_GUI && record.command == MSC_PLEXA_UNLOCK && m_unanswered > 0 && --m_unanswered == 0)
        emit answered();
}

void CIPC_Server::send_data(int channel, const QByteArray &bytes)
{
    if (record_channel *client = client_for(channel))
        client->send(bytes);
}

void CIPC_Server::disconnect(int channel)
{
    if (record_channel *client = m_clients.take(channel))
        client->close();
}

void CIPC_Server::share_with_gui(int channel, int command, const QByteArray &bytes)
{
    if (is_gui_connected())
        send_data(channel, IPC_Command_Info{command, m_pool.share("MONITOR", bytes)});
}

void CIPC_Server::on_command(int channel, int command, QObject *owner, handler act)
{
    m_routes[{channel, command}].push_back({owner, std::move(act)});
}

void CIPC_Server::dispatch(const client_request &request)
{
    const int channel = is_product(request.record.product_type) ? any_product : request.record.product_type;
    auto found = m_routes.find({channel, int(request.record.command)});
    if (found == m_routes.end())
        found = m_routes.find({channel, other_commands});
    if (found == m_routes.end())
        return;
    for (const route &to : std::vector(found->second)) // a handler may add others
        if (to.owner)
            to.act(request);
}

void CIPC_Server::on_message(record_channel *client, const ipc_message &message)
{
    const ipc_data_s record = message.record();
    const int channel = record.product_type;
    if (channel != IPC_DEVICE_SERVICE)
        write_log(QString("%1 send CMD : %2, PID = %3")
                      .arg(global_func_c::get_disp_name(channel), client_command_name(record.command))
                      .arg(channel));
    m_unanswered += client == m_clients.value(IPC_GUI)
        && (record.command == CSC_APPLY_SETTINGS || record.command == CSC_DRIVERRESET);
    if (!is_greeting(record))
        return dispatch({record, message.extra});
    m_clients[channel] = client;
    emit client_joined(channel);
}

void CIPC_Server::on_disconnected(record_channel *client)
{
    for (const int channel : m_clients.keys(client)) {
        m_clients.remove(channel);
        if (channel == IPC_GUI)
            m_unanswered = 0;
        emit client_left(channel);
    }
}
