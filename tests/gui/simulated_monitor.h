#pragma once

#include "contracts/record_channel.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/share_memory.h"
#include "gui/shell/device_list.h"
#include "persistence/stream.h"

#include <QPoint>

// The monitor as the configuration program sees it: answers nothing by itself, and remembers what it was
// told.
struct simulated_monitor {
    record_server server{"vexlor_monitor", [](const ipc_data_s &record) {
                             return record.command == CSC_START_FIRMWARE_UPDATE
                                     || record.command == CSC_FINISH_FIRMWARE_UPDATE
                                 ? 2
                                 : 0;
                         }};
    record_channel *gui = nullptr;
    QVector<ipc_message> heard;
    share_memory_pool_c pool;

    simulated_monitor()
    {
        QObject::connect(&server, &record_server::joined, &server, [this](record_channel *joined) {
            gui = joined;
            QObject::connect(joined, &record_channel::received, &server,
                [this](const ipc_message &message) { heard.append(message); });
        });
    }

    void tell(quint16 channel, quint32 command, const QByteArray &data = {})
    {
        gui->send(channel, command, data.isEmpty() ? QString() : pool.share("TEST", data));
    }

    // Those that are not ready are in their boot loader.
    void tell_devices(const QVector<int> &connected, const QVector<int> &ready)
    {
        QMap<int, int> versions;
        QMap<int, QPoint> ids;
        for (const int type : connected) {
            versions[type] = 105;
            ids[type] = QPoint(maker_vendor_id,
                ready.contains(type) ? global_func_c::get_pid(type) : global_func_c::get_updating_pid(type));
        }
        tell(IPC_GUI, MSC_DEVICES_CONNECTED_INFO, write_all(connected, ready, versions, ids));
    }

    int count(quint32 command) const
    {
        return int(std::count_if(heard.begin(), heard.end(),
            [command](const ipc_message &message) { return message.record().command == command; }));
    }
    QByteArray data_of_last() const { return read_share_memory(heard.last().record().text()); }
};
