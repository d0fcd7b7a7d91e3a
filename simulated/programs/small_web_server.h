#pragma once

#include <QJsonObject>
#include <QTcpServer>
#include <QUrlQuery>

#include <functional>

// Answers requests on the loopback address with JSON.
class small_web_server
{
public:
    struct request {
        QByteArray verb;
        QUrl target;
        QMap<QByteArray, QByteArray> headers; // by their names in small letters
        QMap<QString, QString> form;
    };
    struct answer {
        int status;
        QJsonObject body = {};
    };

    explicit small_web_server(std::function<answer(const request &)> serve);

    QString address(const QString &path) const;
    void offer_as(const QString &setting, const QString &path) const; // to this user's smart keys

private:
    QTcpServer m_server;
};
