#pragma once

#include "simulated/desk_item.h"
#include "simulated/programs/named_process.h"
#include "simulated/programs/small_web_server.h"

#include <QLocalServer>
#include <QLocalSocket>
#include <QPointer>

// The chat program with its local socket, and the token endpoint of its service. It knows one application.
class chat_program final : public desk_item
{
public:
    static constexpr char client_id[] = "1234", client_secret[] = "desk+secret";

    explicit chat_program(const QString &folder = {}); // of its socket; by default that of the session
    ~chat_program() override;

    QStringList buttons() const override
    {
        return {"Consent", "Decline", "Message", "Call", "Caller gives up"};
    }
    void press(const QString &button, bool down) override;
    QString note() const override;

    bool asks_for_consent() const { return !m_consent_nonce.isEmpty(); }
    bool is_followed() const { return m_subscribed.contains("NOTIFICATION_CREATE"); }
    void send_bytes(const QByteArray &bytes);

    QStringList channels; // as they were selected; empty for leaving
    int consents = 0; // that were asked for

private:
    void forget_client();
    void read_frames();
    void on_command(const QJsonObject &command);
    void send(const QJsonObject &message);
    void send_event(const QString &event, const QJsonObject &data);
    small_web_server::answer give_tokens(const small_web_server::request &request);

    named_process m_process{"Discord"};
    small_web_server m_service;
    QLocalServer m_server;
    QPointer<QLocalSocket> m_client;
    bool m_is_authenticated = false;
    QString m_consent_nonce;
    QString m_code; // works once
    QSet<QString> m_subscribed;
};
