#include "monitor/device_commands.h"

#include "devices/base/owed_apply.h"
#include "foundation/product_pairs.h"
#include "monitor/device_arrival.h"
#include "persistence/stream.h"

device_commands::device_commands(service_host &host, device_arrival &arrival)
    : m_host(host)
    , m_arrival(arrival)
{
    host.clients.on_command(CIPC_Server::any_product, CSC_REPLUG_DEVICE, this,
        [this](const client_request &request) { replug(request.shared_data()); });
    host.clients.on_command(CIPC_Server::any_product, CIPC_Server::other_commands, this,
        [this](const client_request &request) { pass_to_device(request); });
    follow_updates();
}

// The updater runs in the configuration program, or in a program of its own.
void device_commands::follow_updates()
{
    static constexpr struct {
        int channel;
        int start;
        int finish;
    } updaters[] = {{IPC_GUI, CSC_START_FIRMWARE_UPDATE, CSC_FINISH_FIRMWARE_UPDATE},
        {IPC_FIRMWARE, FUC_START_FIRMWARE_UPDATE, FUC_FINISH_FIRMWARE_UPDATE}};
    for (const auto &updater : updaters) {
        m_host.clients.on_command(
            updater.channel, updater.start, this, [this, &updater](const client_request &request) {
                m_arrival.on_firmware_update_start(request.number(), updater.channel);
            });
        m_host.clients.on_command(updater.channel, updater.finish, this,
            [this](const client_request &request) { m_arrival.on_firmware_update_finish(request.number()); });
        connect(&m_host.clients, &CIPC_Server::client_left, this, [this, &updater](int channel) {
            if (channel == updater.channel)
                m_arrival.give_up_updates(channel);
        });
    }
}

void device_commands::pass_to_device(const client_request &request)
{
    const ipc_data_s &record = request.record;
    const int type = record.product_type;
    const bool is_apply = record.command == CSC_APPLY_SETTINGS;
    for (const int half : {type, is_apply ? get_rival(type) : type})
        for (monitor_device_i *device : m_host.devices.all())
            if (device->product_type() == half)
                return device->on_receiving_cmd(record);
    if (is_apply)
        owed_apply::keep(type, request.shared_data());
    if (is_apply || record.command == CSC_DRIVERRESET)
        m_host.kernel.send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {});
}

void device_commands::replug(const QByteArray &data)
{
    int type = 0;
    record_reader in(data);
    get_record(in, &type, sizeof type);
    if (monitor_device_i *device = m_host.devices.find_by_type(maker_vendor_id, type))
        m_arrival.replug(device);
}
