#pragma once

#include "updates/web_service.h"

#include <QJsonObject>
#include <QUrl>

#include <functional>

using form_items = QVector<std::pair<QString, QString>>;
QByteArray encode_form(const form_items &items);

// Requests to an outside service: over HTTPS unless it lies on this computer, bounded in time and size.
// Answers come from the event loop, and not at all when the object has gone or was told to forget them.
class web_requests
{
public:
    struct answer {
        int status = 0; // 0: none came
        QByteArray body;
        QString error;

        bool is_good() const { return status / 100 == 2; }
        QJsonObject json() const;
    };
    using listener = std::function<void(const answer &)>;
    using headers = QMap<QByteArray, QByteArray>;

    void get(const QUrl &address, const headers &headers, listener hear)
    {
        send("GET", address, headers, {}, hear);
    }
    void post(const QUrl &address, const form_items &form, headers headers, listener hear);
    void forget();

private:
    void send(const QByteArray &verb, const QUrl &address, const headers &headers, const QByteArray &body,
        listener hear);

    web_access m_network;
    std::unique_ptr<QObject> m_waiting = std::make_unique<QObject>();
};

// An answer of a token endpoint may leave out what has not changed.
void merge_tokens(QJsonObject &tokens, const QJsonObject &answer);
