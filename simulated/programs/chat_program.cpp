#include "simulated/programs/chat_program.h"

#include "foundation/product_registry.h"

#include <QDir>
#include <QJsonArray>
#include <QJsonDocument>
#include <QSettings>
#include <QStandardPaths>
#include <QtEndian>

static constexpr char access_token[] = "access+token", refresh_token[] = "refresh+token", channel[] = "77";

chat_program::chat_program(const QString &folder)
    : m_service([this](const auto &request) { return give_tokens(request); })
{
    m_service.offer_as("Discord/token", "/api/oauth2/token");
    const QString place =
        folder.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) : folder;
    QDir().mkpath(place);
    for (int index = 0; index < 10 && !m_server.isListening(); ++index)
        m_server.listen(place + "/discord-ipc-" + QString::number(index));
    QObject::connect(&m_server, &QLocalServer::newConnection, [this] {
        delete m_client;
        forget_client();
        m_client = m_server.nextPendingConnection();
        QObject::connect(m_client, &QLocalSocket::readyRead, [this] { read_frames(); });
        QObject::connect(m_client, &QLocalSocket::disconnected, [this] { forget_client(); });
    });
}

// The real service must not be mistaken for this one afterwards.
chat_program::~chat_program()
{
    delete m_client; // while its signals still find everything
    QSettings(global_func_c::get_setting_path() + "keydeck_services.ini", QSettings::IniFormat)
        .remove("Discord");
}

void chat_program::forget_client()
{
    m_is_authenticated = false;
    m_subscribed.clear();
    m_consent_nonce.clear();
}

QString chat_program::note() const
{
    return QString("Client id %1, secret %2. ").arg(client_id, client_secret)
        + (asks_for_consent()                                    ? "PLEXA asks for your consent."
                : !channels.value(channels.size() - 1).isEmpty() ? "In a call."
                : is_followed()                                  ? "PLEXA is linked."
                                                                 : "");
}

void chat_program::press(const QString &button, bool down)
{
    if (!down)
        return;
    if (button == "Consent" && asks_for_consent()) {
        m_code = "code+" + QString::number(consents);
        send({{"cmd", "AUTHORIZE"}, {"nonce", std::exchange(m_consent_nonce, {})},
            {"data", QJsonObject{{"code", m_code}}}});
    } else if (button == "Decline" && asks_for_consent()) {
        send({{"cmd", "AUTHORIZE"}, {"evt", "ERROR"}, {"nonce", std::exchange(m_consent_nonce, {})},
            {"data", QJsonObject{{"code", 5000}, {"message", "OAuth2 Error: access_denied"}}}});
    } else if (button == "Message" || button == "Call") {
        send_event("NOTIFICATION_CREATE",
            {{"channel_id", channel}, {"message", QJsonObject{{"type", button == "Call" ? 3 : 0}}}});
    } else if (button == "Caller gives up") {
        send_event("VOICE_STATE_DELETE", {});
    }
}

void chat_program::read_frames()
{
    qint32_le head[2];
    while (
        m_client->peek(reinterpret_cast<char *>(head), 8) == 8 && m_client->bytesAvailable() >= 8 + head[1]) {
        const QJsonObject frame = QJsonDocument::fromJson(m_client->read(8 + head[1]).mid(8)).object();
        if (head[0] == 1)
            on_command(frame);
        else if (frame["v"] == 1 && frame["client_id"] == client_id)
            send({{"cmd", "DISPATCH"}, {"evt", "READY"}});
        else
            send({{"code", 4000}, {"message", "Invalid Client ID"}});
    }
}

void chat_program::on_command(const QJsonObject &command)
{
    const QString name = command["cmd"].toString();
    const QJsonValue arguments = command["args"];
    QJsonObject answer{{"cmd", name}, {"nonce", command["nonce"]}};
    if (name == "AUTHORIZE" && arguments["client_id"] == client_id
        && arguments["scopes"] == QJsonArray{"rpc", "identify", "rpc.notifications.read"}) {
        ++consents;
        m_consent_nonce = command["nonce"].toString();
        return;
    }
    if (name == "AUTHENTICATE")
        m_is_authenticated = arguments["access_token"] == access_token;
    if (!m_is_authenticated) {
        answer["evt"] = "ERROR";
        answer["data"] = QJsonObject{{"code", 4006}};
    } else if (name == "SELECT_VOICE_CHANNEL") {
        channels += arguments["channel_id"].toString();
    } else if (name.endsWith("SUBSCRIBE")) {
        const QString event = command["evt"].toString();
        answer["evt"] = event;
        if (name == "UNSUBSCRIBE")
            m_subscribed.remove(event);
        else if (!event.startsWith("VOICE") || arguments["channel_id"] == channel)
            m_subscribed.insert(event);
    }
    send(answer);
}

void chat_program::send_event(const QString &event, const QJsonObject &data)
{
    if (m_subscribed.contains(event))
        send({{"cmd", "DISPATCH"}, {"evt", event}, {"data", data}});
}

void chat_program::send(const QJsonObject &message)
{
    const QByteArray text = QJsonDocument(message).toJson(QJsonDocument::Compact);
    const qint32_le head[] = {qint32_le(1), qint32_le(text.size())};
    send_bytes(QByteArray(reinterpret_cast<const char *>(head), sizeof head) + text);
}

void chat_program::send_bytes(const QByteArray &bytes)
{
    if (m_client)
        m_client->write(bytes);
}

small_web_server::answer chat_program::give_tokens(const small_web_server::request &request)
{
    const auto &form = request.form;
    const bool is_known =
        request.verb == "POST" && form["client_id"] == client_id && form["client_secret"] == client_secret;
    if (is_known && form["grant_type"] == "refresh_token" && form["refresh_token"] == refresh_token)
        return {200, {{"access_token", access_token}}};
    if (is_known && form["grant_type"] == "authorization_code" && !m_code.isEmpty()
        && form["code"] == std::exchange(m_code, {}))
        return {200, {{"access_token", access_token}, {"refresh_token", refresh_token}}};
    return {400};
}
