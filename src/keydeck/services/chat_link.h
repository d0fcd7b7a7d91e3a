#pragma once

#include "keydeck/services/secret_store.h"
#include "keydeck/services/web_request.h"

#include <QLocalSocket>
#include <QTimer>

// The chat program's local socket. A frame is {opcode, length} in 32 bits each, then a JSON object. After the
// handshake the link signs in with its stored tokens or, with the user's consent in that program, new ones.
// Nothing here waits.
class QDiscord final : public QObject
{
    Q_OBJECT
public:
    enum failure { no_program, no_service, lacks_redirect, denied, refused };
    enum sign_in { with_kept_tokens, with_consent };
    static constexpr char token_file[] = "discordOauth.json";

    explicit QDiscord(secret_store &secrets);
    ~QDiscord() override { m_pipe.disconnect(this); }

    // Ends in the signal connected or failed.
    void connectAndAuthenticate(const QString &client_id, const QString &client_secret, sign_in how);
    bool isConnected() const { return m_stage == stage::connected; }
    bool isIdle() const { return m_stage == stage::closed; }
    void closeConnection(); // without a signal
    void keep_tokens();
    void sendCommand(const QString &command, const QJsonObject &arguments, const QJsonObject &extra = {});

signals:
    void connected();
    void failed(QDiscord::failure why);
    void disconnected();
    void messageReceived(const QJsonObject &message);

private:
    enum class stage { closed, searching, signing_in, connected };
    using step = std::function<void(const QJsonObject &answer)>;

    void search(int pass);
    bool open_pipe(const QString &name);
    void refresh_tokens();
    void use_stored_token();
    void ask_for_consent();
    void fetch_tokens(const QString &what, const QString &value, const QString &grant,
        std::function<void()> then, std::function<void(failure)> otherwise);
    void authenticate(const char *success, std::function<void()> otherwise); // a line for the log
    void fail(failure why, const char *warning = nullptr);

    void ask(const QString &command, const QJsonObject &arguments, int limit, step then);
    QString next_nonce();
    void send_frame(const QJsonObject &payload, int opcode);
    void read_frames();
    void on_message(const QJsonObject &message);

    secret_store &m_secrets;
    QLocalSocket m_pipe;
    web_requests m_web;
    stage m_stage = stage::closed;
    sign_in m_sign_in = with_kept_tokens;
    int m_attempt = 0; // what an earlier one still has under way ends unheard
    QString m_client_id;
    QString m_client_secret;
    QJsonObject m_tokens;
    int m_commands = 0;
    QString m_awaited; // the nonce; none for the handshake
    step m_then;
    QTimer m_limit;
};
