#include "simulated/programs/studio_program.h"

#include <QCryptographicHash>
#include <QJsonDocument>
#include <QtWebSockets/QWebSocket>

static constexpr char salt[] = "c2FsdA==", challenge[] = "Y2hhbGxlbmdl";

static void send(QWebSocket *client, int op, const QJsonObject &data)
{
    client->sendTextMessage(QJsonDocument({{"op", op}, {"d", data}}).toJson());
}

studio_program::studio_program(quint16 port)
{
    if (!m_server.listen(QHostAddress::LocalHost, port))
        m_server.listen(QHostAddress::LocalHost);
    QObject::connect(&m_server, &QWebSocketServer::newConnection, [this] {
        QWebSocket *client = m_server.nextPendingConnection();
        client->setParent(&m_server);
        QObject::connect(
            client, &QWebSocket::textMessageReceived, &m_server, [this, client](const QString &text) {
                on_frame(client, QJsonDocument::fromJson(text.toUtf8()).object());
            });
        QObject::connect(client, &QWebSocket::disconnected, &m_server, [this, client] {
            m_identified.remove(client);
            client->deleteLater();
        });
        send(client, 0, {{"authentication", QJsonObject{{"salt", salt}, {"challenge", challenge}}}});
    });
}

QString studio_program::note() const
{
    return QString("127.0.0.1, port %1, password %2.").arg(port()).arg(password)
        + (is_controlled() ? " PLEXA is linked." : "");
}

void studio_program::set_control(const QString &, int is_on)
{
    m_is_streaming = is_on;
    for (QWebSocket *client : std::as_const(m_identified))
        send(client, 5,
            {{"eventType", "StreamStateChanged"},
                {"eventData", QJsonObject{{"outputActive", m_is_streaming}}}});
}

void studio_program::on_frame(QWebSocket *client, const QJsonObject &frame)
{
    const auto hash = [](const QByteArray &text) {
        return QCryptographicHash::hash(text, QCryptographicHash::Sha256).toBase64();
    };
    const QJsonValue data = frame["d"], request = data["requestType"];
    if (frame["op"] == 1 && data["rpcVersion"] == 1
        && data["authentication"] == QString(hash(hash(QByteArray(password) + salt) + challenge))) {
        m_identified.insert(client);
        send(client, 2, {{"negotiatedRpcVersion", 1}});
    } else if (frame["op"] != 6 || !m_identified.contains(client) || !data["requestId"].isString()) {
        client->close(QWebSocketProtocol::CloseCodePolicyViolated);
    } else if (request == "GetStreamStatus") {
        send(client, 7,
            {{"requestType", request}, {"responseData", QJsonObject{{"outputActive", m_is_streaming}}}});
    } else if (request == "StartStream" || request == "StopStream") {
        set_control({}, request == "StartStream");
    } else if (request == "StartRecord" || request == "StopRecord") {
        send(client, 5,
            {{"eventType", "RecordStateChanged"},
                {"eventData", QJsonObject{{"outputActive", request == "StartRecord"}}}});
    }
}
