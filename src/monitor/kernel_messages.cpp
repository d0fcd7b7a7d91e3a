#include "contracts/ipc.h"
#include "contracts/monitor_services.h"
#include "foundation/custom_event.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "monitor/kernel.h"
#include "platform/clock.h"

#include <QPoint>
#include <QRect>

// What the configuration program is told, and what it asks for. Bulk data lie in shared memory.

namespace
{
constexpr int gui_is_gone = 1; // a message of the message centre
constexpr int update_search_delay = 1000;
} // namespace

void monitor_kernel_c::send_data(int channel, int command, const QString &text)
{
    m_server.send_data(channel, IPC_Command_Info{command, text});
}

void monitor_kernel_c::share_with_gui(int channel, int command, const QByteArray &bytes)
{
    if (m_server.is_gui_connected())
        send_data(channel, command, m_pool.share("MONITOR", bytes));
}

// The connected products, those with the right firmware, their values, and their ids.
void monitor_kernel_c::sync_device_list()
{
    if (!m_server.is_gui_connected())
        return;
    write_log("Prepare synchronize connected devices list to PLEXA");
    QSet<int> types;
    QMap<int, QPoint> ids;
    for (monitor_device_i *device : m_devices.all()) {
        types.insert(device->product_type());
        ids[device->product_type()] = QPoint(device->vendor_id(), device->product_id());
    }
    share_with_gui(IPC_GUI, MSC_DEVICES_CONNECTED_INFO, write_all(types, m_fw_ok_products, m_values, ids));
    m_update_timer.start(real_ms(update_search_delay));
    write_log("Connected devices list transmitted.");
}

void monitor_kernel_c::send_common_data()
{
    if (m_server.is_gui_connected())
        m_common.share([this](const QString &key) { send_data(IPC_GUI, MSC_GET_ALL_DATA, key); });
}

// What all products share comes before their own states.
void monitor_kernel_c::on_gui_connected()
{
    sync_device_list();
    if (std::exchange(m_is_open_update_pending, false))
        send_data(IPC_GUI, MSC_OPEN_UPDATE, {});

    write_log("begin monitor_kernel_c::send_datas_to_plexa");
    m_common.read_desktop(); // here and not in open_plexa: users also start the program themselves
    share_with_gui(IPC_PARL, MSC_VEXLOR_PARL_DEVICE_ADD, write_all(m_sync.partner_devices()));
    m_common.share([this](const QString &key) {
        send_data(IPC_GUI, MSC_GET_ALL_DATA, key);
        ipc_data_s request;
        request.command = CSC_SOCKET_CONNECTED; // a device that is ready sends its state
        m_devices.notify(&monitor_device_i::on_receiving_cmd, request);
        write_log(QString("end monitor_kernel_c::send_datas_to_plexa, cmd=%1").arg(request.command));
    });
}

void monitor_kernel_c::notify_gui_disconnected()
{
    m_message_center.notify_observers(gui_is_gone, {});
}

void monitor_kernel_c::after_device_apply(monitor_device_i *device)
{
    if (!device)
        return;
    send_device_parl_info(device);
    send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {});
}

void monitor_kernel_c::apply_common_data(const QString &key)
{
    if (m_effects)
        m_effects->load_brightness();
    m_common.take_over(key, [this] { send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {}); });
}

void monitor_kernel_c::replug_device(const QString &key)
{
    int type = 0;
    record_reader in(read_share_memory(key));
    get_record(in, &type, sizeof type);
    if (monitor_device_i *device = find_device_by_type(maker_vendor_id, type))
        m_arrival.replug(device);
}

void monitor_kernel_c::on_receiving_cmd(const ipc_data_s &record)
{
    if (record.command == CSC_UPDATE_MACRO_LIST) {
        m_common.load_macros();
        return;
    }
    auto *updates = service<update_searcher_i>();
    if (!updates)
        return;
    switch (record.command) {
    case CSC_START_DOWNLOAD_UPDATE:
        write_log("Prepare download data");
        updates->start_download();
        break;
    case CSC_CANCEL_DOWNLOAD_UPDATE:
        write_log("Cancel download data");
        updates->cancel_download();
        break;
    case CSC_START_SEARCH_UPDATE:
        write_log("Search update data");
        updates->start_auto_search(true);
        break;
    case CSC_UPDATE_SETTING_CHANGED:
        write_log("Autoupdate parameter changed.");
        updates->reload_settings();
        break;
    }
}

void monitor_kernel_c::send_download_progress(qint64 received, qint64 total)
{
    share_with_gui(IPC_GUI, MSC_UPDATE_DOWNLOAD_PROGRESS, write_all(received, total));
}

void monitor_kernel_c::send_search_update_finish(const QVector<int> &types)
{
    QByteArray bytes;
    QDataStream out(&bytes, QIODevice::WriteOnly);
    out << qint32(types.size());
    for (const int type : types)
        put_record(out, &type, sizeof type);
    share_with_gui(IPC_GUI, MSC_SEARCH_UPDATE_FINISH, bytes);
}

// Clients that take no records

void monitor_kernel_c::send_language(int language)
{
    m_server.send_data(IPC_FIRMWARE, write_all(qint32(MSF_CHANGE_LANGUANGE), qint32(language)));
}

void monitor_kernel_c::send_cursor_rect(bool enable, const QRect &rect)
{
    m_server.send_data(IPC_DEVICE_SERVICE, write_all(qint32(MSC_MAGIC_STICK), rect, enable));
}
