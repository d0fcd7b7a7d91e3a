#pragma once

#include "monitor/updates/update_reply.h"
#include "updates/update_failure.h"

#include <QFile>
#include <QObject>

#include <thread>

class QNetworkAccessManager;
class QNetworkReply;

// Fetches packages into the update folder, one after the other: first the page that names a package's
// address, then the package. A file that a broken connection left behind is continued. A package counts as
// downloaded only when it has been checked. The object serves one download, and ends with exactly one of its
// last signals.
class package_download final : public QObject
{
    Q_OBJECT
public:
    package_download(QNetworkAccessManager &network, const QString &installation,
        const QVector<update_item_t> &items, bool logs_addresses);
    ~package_download() override;

    void start() { request_page(); }
    void cancel(); // what was fetched of the package under way goes
    void on_offline();

signals:
    void progressed(qint64 received, qint64 total);

    void finished();
    void cancelled();
    void host_failed(); // a page could not be had; the other packages are there
    void failed(update_failure failure);

private:
    const update_item_t &item() const { return m_items.first(); }
    void request_page();
    void on_page();
    bool has_room() const;
    void request_package(const QUrl &link);
    bool open_file();
    void store_bytes();
    void on_package_end();
    void retry(const QNetworkReply &reply);
    void check_file();
    void on_checked(update_failure failure);
    void go_on();
    void drop_request();
    void tell_progress();

    QNetworkAccessManager &m_network;
    const QString m_installation;
    const bool m_logs_addresses;
    QVector<update_item_t> m_items; // the first is under way
    qint64 m_total = 0;
    qint64 m_done = 0; // bytes of the items before it
    qint64 m_told_at = 0;
    int m_retries = 0;
    bool m_has_failed_check = false;
    bool m_has_missed_page = false;
    QNetworkReply *m_reply = nullptr;
    QFile m_file; // open while bytes of the package arrive
    std::jthread m_check;
};

// The name under which a package is stored; empty when the address gives none that is harmless.
QString get_package_name(const QString &link);
