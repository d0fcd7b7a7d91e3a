#include "keydeck/services/chat_link.h"

#include "platform/clock.h"
#include "platform/processes.h"

#include <QDir>
#include <QJsonArray>
#include <QJsonDocument>
#include <QLoggingCategory>
#include <QRandomGenerator>
#include <QRegularExpression>
#include <QStandardPaths>
#include <QtEndian>

namespace
{
const QStringList scopes = {"rpc", "identify", "rpc.notifications.read"};
constexpr int head_size = 8, longest_frame = 1 << 20;
constexpr int answer_limit = 30000, consent_limit = 300000;
constexpr int refused_by_user = 5000; // the code of an error

// Frames hold private messages: they are shown only on demand, with QT_LOGGING_RULES="keydeck.chat=true".
Q_LOGGING_CATEGORY(frames, "keydeck.chat", QtWarningMsg)

void trace(const char *way, const QJsonObject &message)
{
    static const QRegularExpression secrets(
        R"re(("(?:access_token|refresh_token|client_secret|code)":)"(?:[^"\\]|\\.)*")re");
    qCDebug(frames, "%s\n%s\n", way,
        qUtf8Printable(
            QString(QJsonDocument(message).toJson(QJsonDocument::Compact)).replace(secrets, "\\1\"***\"")));
}

// Where the chat program may keep its socket. Packages give it a folder of its own.
QStringList socket_folders()
{
    const QString runtime = QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation);
    QStringList folders = {runtime, QDir::tempPath()};
    for (const QFileInfo &package : QDir(runtime).entryInfoList({"snap.*"}, QDir::Dirs)
            + QDir(runtime + "/app").entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot))
        folders += package.filePath();
    return folders;
}
} // namespace

QDiscord::QDiscord(secret_store &secrets)
    : m_secrets(secrets)
{
    m_pipe.setReadBufferSize(head_size + longest_frame);
    m_limit.setSingleShot(true);
    connect(&m_limit, &QTimer::timeout, this,
        [this] { fail(no_program, "QDiscord - waitForReadyRead timeout"); });
    connect(&m_pipe, &QLocalSocket::readyRead, this, &QDiscord::read_frames);
    connect(&m_pipe, &QLocalSocket::disconnected, this, [this] {
        if (m_stage >= stage::signing_in)
            fail(no_program);
    });
}

void QDiscord::closeConnection()
{
    m_stage = stage::closed;
    ++m_attempt;
    m_then = {};
    m_limit.stop();
    m_web.forget();
    m_pipe.abort();
}

void QDiscord::fail(failure why, const char *warning)
{
    if (warning)
        qWarning("%s", warning);
    const bool was_connected = isConnected();
    closeConnection();
    was_connected ? emit disconnected() : emit failed(why);
}

// Signing in

void QDiscord::connectAndAuthenticate(const QString &client_id, const QString &client_secret, sign_in how)
{
    closeConnection();
    m_client_id = client_id;
    m_client_secret = client_secret;
    m_sign_in = how;
    m_stage = stage::searching;
    search(1);
}

void QDiscord::search(int pass)
{
    constexpr int passes = 10, pipes = 10;
    for (int index = 0; index < pipes; ++index) {
        qDebug("Trying to connect to Discord (%d)", index);
        if (!open_pipe("/discord-ipc-" + QString::number(index)))
            continue;
        qDebug("Connected");
        m_stage = stage::signing_in;
        m_awaited.clear();
        m_then = [this](const QJsonObject &answer) {
            if (answer["cmd"] != "DISPATCH")
                return fail(refused, "QDiscord - unexpected message (expected DISPATCH)");
            m_sign_in == with_consent ? ask_for_consent() : refresh_tokens();
        };
        m_limit.start(real_ms(answer_limit));
        return send_frame({{"v", 1}, {"client_id", m_client_id}}, 0);
    }
    call_after(2000, this, [this, pass, attempt = m_attempt] {
        if (attempt == m_attempt)
            pass < passes ? search(pass + 1) : fail(no_program, "Connection failed");
    });
}

bool QDiscord::open_pipe(const QString &name)
{
    for (const QString &folder : socket_folders()) {
        m_pipe.connectToServer(folder + name);
        if (m_pipe.state() == QLocalSocket::ConnectedState && is_own_program(m_pipe.socketDescriptor()))
            return true;
        m_pipe.abort();
    }
    return false;
}

void QDiscord::refresh_tokens()
{
    m_secrets.read_file(token_file, this, [this, attempt = m_attempt](const QByteArray &stored) {
        if (attempt != m_attempt)
            return;
        m_tokens = QJsonDocument::fromJson(stored).object();
        if (const QString token = m_tokens.value("refresh_token").toString(); !token.isEmpty())
            fetch_tokens(
                "refresh_token", token, "refresh_token", [this] { use_stored_token(); },
                [this](failure) { use_stored_token(); });
        else
            use_stored_token();
    });
}

void QDiscord::use_stored_token()
{
    m_tokens.value("access_token").isString()
        ? authenticate("Connected through pre-stored token", [this] { ask_for_consent(); })
        : ask_for_consent();
}

void QDiscord::ask_for_consent()
{
    m_tokens = {};
    const QJsonObject request{{"client_id", m_client_id}, {"scopes", QJsonArray::fromStringList(scopes)}};
    ask("AUTHORIZE", request, consent_limit, [this](const QJsonObject &answer) {
        const QString reason = answer["data"]["message"].toString().toLower();
        if (answer["evt"] == "ERROR" && answer["data"]["code"] == refused_by_user)
            return fail(reason.contains("redirect_uri") ? lacks_redirect
                    : reason.contains("access_denied")  ? denied
                                                        : refused);
        if (answer["cmd"] != "AUTHORIZE" || answer["evt"] == "ERROR")
            return fail(refused, "Authorize - unexpected result");
        fetch_tokens(
            "code", answer["data"]["code"].toString(), "authorization_code",
            [this] {
                authenticate(
                    "Connection successful", [this] { fail(refused, "QDiscord expected AUTHENTICATE"); });
            },
            [this](failure why) { fail(why, "QDiscord failed to obtain access token"); });
    });
}

void QDiscord::fetch_tokens(const QString &what, const QString &value, const QString &grant,
    std::function<void()> then, std::function<void(failure)> otherwise)
{
    const form_items form = {{"client_id", m_client_id}, {"client_secret", m_client_secret}, {what, value},
        {"scope", scopes.join(' ')}, {"grant_type", grant}};
    const QString address = service_setting("Discord/token");
    const bool refreshes = grant == "refresh_token";
    qDebug("%s %s", refreshes ? "REFRESH REQ" : "AUTH REQ", qPrintable(address));
    m_web.post(address, form, {}, [=, this](const web_requests::answer &answer) {
        if (!answer.is_good())
            qWarning("QDiscord Network error%s %s", refreshes ? " (refresh)" : "", qPrintable(answer.error));
        if (!answer.is_good() || answer.json().value("access_token").toString().isEmpty())
            return otherwise(answer.status / 100 == 4 ? refused : no_service);
        if (refreshes)
            qDebug("Successfully refreshed token");
        merge_tokens(m_tokens, answer.json());
        keep_tokens();
        then();
    });
}

void QDiscord::keep_tokens()
{
    m_secrets.write_file(token_file, QJsonDocument(m_tokens).toJson(QJsonDocument::Compact));
}

void QDiscord::authenticate(const char *success, std::function<void()> otherwise)
{
    ask("AUTHENTICATE", {{"access_token", m_tokens["access_token"]}}, answer_limit,
        [=, this](const QJsonObject &answer) {
            if (answer["cmd"] != "AUTHENTICATE" || answer["evt"] == "ERROR")
                return otherwise();
            qDebug("%s", success);
            m_stage = stage::connected;
            emit connected();
        });
}

// Frames

QString QDiscord::next_nonce()
{
    return QString("%1:%2").arg(m_commands++).arg(QRandomGenerator::system()->generate64());
}

void QDiscord::ask(const QString &command, const QJsonObject &arguments, int limit, step then)
{
    m_awaited = next_nonce();
    m_then = std::move(then);
    m_limit.start(real_ms(limit));
    send_frame({{"cmd", command}, {"args", arguments}, {"nonce", m_awaited}}, 1);
}

void QDiscord::sendCommand(const QString &command, const QJsonObject &arguments, const QJsonObject &extra)
{
    QJsonObject payload{{"cmd", command}, {"args", arguments}, {"nonce", next_nonce()}};
    for (auto member = extra.begin(); member != extra.end(); ++member)
        payload[member.key()] = *member;
    if (isConnected())
        send_frame(payload, 1);
}

void QDiscord::send_frame(const QJsonObject &payload, int opcode)
{
    const QByteArray text = QJsonDocument(payload).toJson(QJsonDocument::Compact);
    trace(">>>>> SEND", payload);
    const qint32_le head[] = {qint32_le(opcode), qint32_le(text.size())};
    m_pipe.write(QByteArray(reinterpret_cast<const char *>(head), head_size) + text);
}

void QDiscord::read_frames()
{
    qint32_le head[2];
    while (m_pipe.isOpen() && m_pipe.peek(reinterpret_cast<char *>(head), head_size) == head_size) {
        if (head[1] < 0 || head[1] > longest_frame)
            return fail(refused, "QDiscord - failed to parse message");
        if (m_pipe.bytesAvailable() < head_size + head[1])
            return;
        QJsonObject message =
            QJsonDocument::fromJson(m_pipe.read(head_size + head[1]).mid(head_size)).object();
        message["opcode"] = int(head[0]);
        trace("<<<<< RECV", message);
        on_message(message);
    }
}

void QDiscord::on_message(const QJsonObject &message)
{
    if (m_then && (m_awaited.isEmpty() || message["nonce"] == m_awaited)) {
        m_limit.stop();
        std::exchange(m_then, {})(message);
    } else if (message["nonce"].toString().isEmpty()) { // with one it only answers a command
        emit messageReceived(message);
    }
}
