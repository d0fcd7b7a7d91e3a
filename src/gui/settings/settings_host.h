#pragma once

#include "contracts/ipc.h"

#include <QObject>
#include <QVector>

// What the monitor has to tell the settings dialog.
enum class settings_news : int {
    download_progress = 1005, // qint64 received, qint64 total
    download_finished = 1006,
    download_cancelled = 1007,
    search_finished = 1008, // the product types that can be updated
    faq_refreshed = 1009,
    server_unreachable = 1010,
    download_failed = 1011, // may bring an update_failure
    download_host_failed = 1012,
    offline = 1013,
};

// A device that has a place in the title bar or is connected.
struct listed_product {
    int type = 0;
    bool is_connected = false;
    bool can_be_updated = false; // its firmware is too old, and the newer one is there
    quint16 vendor_id = 0;
    quint16 product_id = 0;
    QString picture;
};

// The program around the settings dialog.
class settings_host : public QObject
{
    Q_OBJECT
public:
    virtual bool send_command(client_command command) = 0; // false without a monitor
    virtual int language() const = 0;
    virtual void set_language(int language) = 0; // of the monitor, too
    virtual QVector<listed_product> products() const = 0; // the connected ones first, each kind by type

signals:
    void told(settings_news news, const QByteArray &data);
    void products_changed();
};
