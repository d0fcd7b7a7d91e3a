#include "keydeck/services/studio_link.h"

#include "platform/clock.h"

#include <QCryptographicHash>
#include <QJsonDocument>

namespace
{
enum op_code { hello = 0, identify_op = 1, identified = 2, event_op = 5, request = 6, response = 7 };
constexpr int rpc_version = 1;

QString authHash(const QString &text)
{
    return QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha256).toBase64();
}
} // namespace

QtObsWebsocket::QtObsWebsocket()
{
    m_webSocket.setMaxAllowedIncomingMessageSize(1 << 20);
    m_limit.setSingleShot(true);
    connect(&m_limit, &QTimer::timeout, this, &QtObsWebsocket::onDisconnected);
    connect(&m_webSocket, &QWebSocket::connected, this, [] { qInfo("Connected"); });
    connect(&m_webSocket, &QWebSocket::textMessageReceived, this, &QtObsWebsocket::onTextMessageReceived);
    connect(&m_webSocket, &QWebSocket::disconnected, this, &QtObsWebsocket::onDisconnected);
    connect(&m_webSocket, qOverload<QAbstractSocket::SocketError>(&QWebSocket::error), this,
        &QtObsWebsocket::onDisconnected);
}

void QtObsWebsocket::connectObs(const QString &address, quint16 port, const QString &password)
{
    disconnectObs();
    QUrl url("ws:");
    url.setHost(address);
    url.setPort(port);
    m_password = password;
    m_is_open = true;
    m_has_answered = false;
    m_limit.start(real_ms(30000));
    url.host().isEmpty() ? onDisconnected() : m_webSocket.open(url);
}

void QtObsWebsocket::disconnectObs()
{
    m_is_open = m_authenticated = false;
    m_limit.stop();
    m_webSocket.close();
    m_webSocket.abort();
}

// Not from inside the socket's own signal, where it must not be closed or opened.
void QtObsWebsocket::onDisconnected()
{
    if (!std::exchange(m_is_open, false))
        return;
    qInfo("onObsDisconnected %d %s", m_webSocket.error(), qPrintable(m_webSocket.errorString()));
    m_authenticated = false;
    QTimer::singleShot(0, this, [this] {
        if (m_is_open)
            return;
        disconnectObs();
        emit onObsDisconnected();
    });
}

void QtObsWebsocket::onTextMessageReceived(const QString &text)
{
    const QJsonObject frame = QJsonDocument::fromJson(text.toUtf8()).object();
    const QJsonValue data = frame["d"];
    if (!frame["op"].isDouble() || !data.isObject())
        return emit onObsMsgReceived(text);

    const int op = frame["op"].toInt();
    const bool is_active = data[op == response ? "responseData" : "eventData"]["outputActive"].toBool();
    if (op == hello) {
        m_has_answered = true;
        identify(data["authentication"]);
    } else if (op == identified && data["negotiatedRpcVersion"] == rpc_version) {
        m_limit.stop();
        m_authenticated = true;
        emit onObsConnected();
        getStreamStatus();
    } else if (op == identified) {
        qDebug("Failed!, server only accept RPC version is %d", data["negotiatedRpcVersion"].toInt());
        onDisconnected();
    } else if (op == response && data["requestType"] == "GetStreamStatus"
        && data["responseData"].isObject()) {
        emit onStreamingStatusChanged(m_streaming = is_active);
    } else if (op == event_op && data["eventData"].isObject()) {
        if (data["eventType"] == "StreamStateChanged" && std::exchange(m_streaming, is_active) != is_active)
            emit onStreamingStatusChanged(is_active);
        if (data["eventType"] == "RecordStateChanged" && std::exchange(m_recording, is_active) != is_active)
            emit onRecordStatusChanged(is_active);
    }
}

void QtObsWebsocket::identify(const QJsonValue &challenge)
{
    QJsonObject answer{{"rpcVersion", rpc_version}};
    if (challenge.isObject())
        answer["authentication"] =
            authHash(authHash(m_password + challenge["salt"].toString()) + challenge["challenge"].toString());
    sendMessage(identify_op, answer);
}

void QtObsWebsocket::sendMessage(int op, const QJsonObject &data)
{
    m_webSocket.sendTextMessage(QJsonDocument({{"op", op}, {"d", data}}).toJson(QJsonDocument::Compact));
}

void QtObsWebsocket::sendRequest(const QString &type)
{
    if (m_authenticated)
        sendMessage(request, {{"requestType", type}, {"requestId", type}});
    else
        qWarning("Not authenticated");
}
