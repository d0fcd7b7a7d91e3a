#pragma once

#include <QJsonObject>
#include <QTcpServer>

#include <functional>

// The maker's web service on the loopback address: updates with their pages and packages, questions, support.
class played_service final : public QObject
{
public:
    struct offer {
        QString version; // "1.94"
        QString package; // its file
        QJsonObject changelog;
        qint64 announced_size = -1; // when it is not the file's
        QString link; // what its page says, when that is not the package's address here
    };
    struct request {
        QString path;
        QByteArray range;
        QByteArray body;
    };

    played_service();

    QString address() const;
    QVector<request> requests_for(const QString &path_start) const;

    QMap<QString, offer> offers; // by "plexa", or a product id in hex
    QJsonObject questions; // by product id; "%1" in them becomes the language that was asked for
    QVector<request> requests;
    std::function<offer(const QString &product_id)> find_module; // for a device that has none installed

    // How packages are served
    qint64 stop_at = -1; // the next transfer ends at this byte of the file ...
    bool stops_silently = false; // ... with a connection that stays open
    bool ignores_ranges = false;
    int pause_ms = 0; // after each 64 KiB

private:
    void read_request(QTcpSocket *client);
    QByteArray answer(const request &asked); // null: there is no such page
    QByteArray answer_query(const QByteArray &body);
    QJsonObject make_offer(const QString &key, double installed) const;
    void send_package(QTcpSocket *client, const request &asked);

    QTcpServer m_server;
};
