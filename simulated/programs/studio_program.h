#pragma once

#include "simulated/desk_item.h"
#include "simulated/programs/named_process.h"

#include <QJsonObject>
#include <QtWebSockets/QWebSocketServer>

// The broadcasting studio with its remote control on the loopback address.
class studio_program final : public desk_item
{
public:
    static constexpr char password[] = "desk";

    explicit studio_program(quint16 port = 4455); // another one when that is taken

    QVector<desk_control> controls() const override { return {{"Streaming", m_is_streaming}}; }
    void set_control(const QString &, int is_on) override;
    QString note() const override;

    quint16 port() const { return m_server.serverPort(); }
    bool is_streaming() const { return m_is_streaming; }
    bool is_controlled() const { return !m_identified.isEmpty(); }

private:
    void on_frame(QWebSocket *client, const QJsonObject &frame);

    named_process m_process{"obs"};
    QSet<QWebSocket *> m_identified;
    bool m_is_streaming = false;
    QWebSocketServer m_server{"studio", QWebSocketServer::NonSecureMode};
};
