#include "monitor/ipc_server.h"

#include "foundation/custom_event.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "monitor/kernel.h"

#include <QCoreApplication>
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

template <class Number> static int number_behind(const ipc_message &message)
{
    return qFromBigEndian<Number>(message.extra.constData());
}

CIPC_Server::CIPC_Server(monitor_kernel_c &kernel)
    : m_kernel(kernel)
    , m_server("vexlor_monitor", extra_size)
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

void CIPC_Server::on_message(record_channel *client, const ipc_message &message)
{
    const ipc_data_s record = message.record();
    if (record.product_type == IPC_DEVICE_SERVICE) {
        on_device_service_message(client, message);
        return;
    }
    write_log(QString("%1 send CMD : %2, PID = %3")
                  .arg(global_func_c::get_disp_name(record.product_type), client_command_name(record.command))
                  .arg(record.product_type));
    switch (record.product_type) {
    case IPC_GUI:
        on_gui_message(client, message);
        break;
    case IPC_QUIT:
    case IPC_QUIT_TOO:
        QCoreApplication::quit();
        break;
    case IPC_FIRMWARE:
        on_updater_message(client, message);
        break;
    case IPC_PARL:
        break;
    default:
        on_product_message(record);
    }
}

void CIPC_Server::on_gui_message(record_channel *client, const ipc_message &message)
{
    const ipc_data_s record = message.record();
    switch (record.command) {
    case CSC_SOCKET_CONNECTED:
        m_clients[IPC_GUI] = client;
        m_kernel.on_gui_connected();
        break;
    case CSC_CHANGE_LANGUAGE:
        m_kernel.set_language(number_behind<qint32>(message));
        m_kernel.send_language(m_kernel.language());
        break;
    case CSC_APPLY_SETTINGS:
        write_log("(CIPC_Server)only monitor apply");
        m_kernel.apply_common_data(record.text());
        break;
    case CSC_START_FIRMWARE_UPDATE:
        m_kernel.arrival().on_firmware_update_start(number_behind<qint16>(message));
        break;
    case CSC_FINISH_FIRMWARE_UPDATE:
        m_kernel.arrival().on_firmware_update_finish(number_behind<qint16>(message));
        break;
    case CSC_GLOBAL_BRIGHTNESS:
        m_kernel.set_global_brightness(record.text());
        break;
    default:
        m_kernel.on_receiving_cmd(record);
    }
}

void CIPC_Server::on_updater_message(record_channel *client, const ipc_message &message)
{
    switch (message.record().command) {
    case FUC_SOCKET_CONNECTED:
        m_clients[IPC_FIRMWARE] = client;
        break;
    case FUC_START_FIRMWARE_UPDATE:
        m_kernel.arrival().on_firmware_update_start(number_behind<qint16>(message));
        break;
    case FUC_FINISH_FIRMWARE_UPDATE:
        m_kernel.arrival().on_firmware_update_finish(number_behind<qint16>(message));
        break;
    }
}

void CIPC_Server::on_device_service_message(record_channel *client, const ipc_message &message)
{
    if (message.record().command == CSC_SOCKET_CONNECTED) {
        m_clients[IPC_DEVICE_SERVICE] = client;
        return;
    }
    const QByteArray bytes = message.extra.mid(sizeof(quint32));
    device_service_event_t event;
    memcpy(&event, bytes.constData(), size_t(qMin(bytes.size(), int(sizeof event))));
    if (event.kind != DSE_KEY)
        m_kernel.on_device_service_event(event);
}

void CIPC_Server::on_product_message(const ipc_data_s &record)
{
    if (record.command == CSC_REPLUG_DEVICE) {
        m_kernel.replug_device(record.text());
        return;
    }
    for (monitor_device_i *device : m_kernel.devices().all())
        if (device->product_type() == record.product_type) {
            device->on_receiving_cmd(record);
            return;
        }
    if (record.command == CSC_APPLY_SETTINGS || record.command == CSC_DRIVERRESET) // it has just left
        m_kernel.send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {});
}

void CIPC_Server::on_disconnected(record_channel *client)
{
    for (const int channel : m_clients.keys(client)) {
        m_clients.remove(channel);
        if (channel == IPC_GUI || channel == IPC_FIRMWARE)
            m_kernel.arrival().give_up_updates();
        if (channel == IPC_GUI)
            m_kernel.notify_gui_disconnected();
    }
}
