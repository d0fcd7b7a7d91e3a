#pragma once

#include "contracts/record_channel.h"
#include "foundation/share_memory.h"

#include <QPointer>
#include <QTimer>
#include <QVector>

class monitor_kernel_c;
struct parl_key_record_s;

// The successor application may take over products from the monitor and give them back. What it has taken
// stays with it, also over restarts, as "Plexa_II.ini" says.
class successor_bridge final : public QObject
{
    Q_OBJECT
public:
    explicit successor_bridge(monitor_kernel_c &kernel);

    void forward_sync_record(const parl_key_record_s &record); // a key that may act on its devices

private:
    void on_message(const ipc_message &message);
    void take_over();
    void give_back(const QVector<qint16> &products);
    void set_taken(quint16 product, bool is_taken);
    void send(quint32 command, const QByteArray &bytes);

    monitor_kernel_c &m_kernel;
    share_memory_pool_c m_pool;
    record_server m_server;
    QPointer<record_channel> m_client;
    QVector<qint16> m_wanted; // of the last request
    QVector<qint16> m_pending; // those that are not handed over yet
    QTimer m_timer;
};
