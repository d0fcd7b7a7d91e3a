#include "keydeck/services/app_client.h"
#include "keydeck/services/chat_link.h"
#include "keydeck/services/setup_page.h"
#include "platform/clock.h"

#include <QDateTime>
#include <QJsonDocument>

namespace
{
enum value { client_id, client_secret };

const setup_row chat_setup = {.name = "discord_setup_fm_c",
    .pictures = "discord",
    .title = 1035,
    .introduction = 1036,
    .request = 1037,
    .success = 1038,
    .links = {{"btn_open_discord_url", 1039, "Discord/portal"}, {"btn_open_toturial", 1040, "Help/chat"}},
    .entries = {{.name = "app_id", .text = 1041, .value = client_id, .is_repeated = true},
        {.name = "app_secret", .text = 1042, .value = client_secret, .is_secret = true, .is_repeated = true}},
    .failures = {{app_lacks_redirect, 1054}, {app_denied, 1055}, {app_unlinked, 3800}, {app_silent, 5521}},
    .info = 1057};

const app_row chat_row = {.id = app_id::chat,
    .name = "Discord",
    .functions = {SKF_INSTANT_MSG, SKF_INSTANT_CALL},
    .program = "Discord.exe",
    .installed_as = "Discord",
    .keys = {"APP_ID", "APP_Secret"},
    .description = 1064,
    .help = "Help/chat",
    .setup = &chat_setup};

// Hears of messages and calls in the chat program, and answers and ends calls there.
class discord_c final : public app_client<discord_i, app_client<instant_msg_app_i>>
{
public:
    explicit discord_c(const shared_secrets &secrets)
        : app_client(chat_row, secrets)
    {
        connect(&m_link, &QDiscord::messageReceived, this, &discord_c::on_event);
        connect(&m_link, &QDiscord::connected, this, [this] {
            m_link.sendCommand("SUBSCRIBE", {}, {{"evt", "NOTIFICATION_CREATE"}});
            set_state(app_linked);
        });
        connect(&m_link, &QDiscord::disconnected, this, [this] {
            set_call(no_call);
            connect_again();
        });
        connect(&m_link, &QDiscord::failed, this, [this](QDiscord::failure why) {
            qDebug("Discord connect failed");
            if (get_state() == app_linked && why == QDiscord::no_program)
                return connect_again();
            set_state(why == QDiscord::lacks_redirect ? app_lacks_redirect
                    : why == QDiscord::denied         ? app_denied
                    : why == QDiscord::refused        ? app_unlinked
                                                      : app_silent);
        });
    }

private:
    enum call_state { no_call, ringing, in_call };

    void on_loaded() override
    {
        m_secrets->read_file(QDiscord::token_file, this, [this](const QByteArray &stored) {
            const QJsonObject tokens = QJsonDocument::fromJson(stored).object();
            const bool is_signed_in =
                !tokens["access_token"].toString().isEmpty() && !tokens["refresh_token"].toString().isEmpty();
            set_state(is_signed_in && !m_values.contains(QString()) ? app_linked : app_unlinked);
        });
    }

    void connect_app() override
    {
        if (m_link.isIdle() && !m_values.contains(QString()))
            m_link.connectAndAuthenticate(
                m_values[client_id], m_values[client_secret], QDiscord::with_kept_tokens);
    }

    void disconnect_app() override
    {
        m_link.closeConnection();
        m_has_message = false;
        set_call(no_call);
    }

    // The tokens that are kept belong to the link that works.
    void authorize() override
    {
        if (m_values.contains(QString()))
            set_state(app_unlinked);
        else
            m_link.connectAndAuthenticate(m_values[client_id], m_values[client_secret],
                is_replacing() ? QDiscord::with_consent : QDiscord::with_kept_tokens);
    }

    void keep() override
    {
        if (m_link.isConnected())
            m_link.keep_tokens();
    }

    void forget() override { m_secrets->write_file(QDiscord::token_file, {}); }
    void write_data(QDataStream &out) const override { out << m_channel << m_message_date; }
    void read_data(QDataStream &in) override { in >> m_channel >> m_message_date; }

    void set_client_id(const QString &id) override { m_values[client_id] = id; }
    void set_client_secret(const QString &secret) override { m_values[client_secret] = secret; }
    QString get_client_id() override { return m_values[client_id]; }
    QString get_client_secret() override { return m_values[client_secret]; }

    bool has_new_message() override { return m_has_message; }
    qint64 get_message_age() override { return now_ms() - m_message_time; }
    void clear_message() override { set_message(false); }
    bool is_call_incoming() override { return m_call == ringing; }
    bool is_in_call() override { return m_call == in_call; }

    void accept_call() override
    {
        m_link.sendCommand("SELECT_VOICE_CHANNEL", {{"channel_id", m_channel}});
        set_call(in_call);
    }

    // The only way to decline is to join and leave.
    void hang_up_call() override
    {
        if (m_call != in_call)
            m_link.sendCommand("SELECT_VOICE_CHANNEL", {{"channel_id", m_channel}});
        m_link.sendCommand("SELECT_VOICE_CHANNEL", {});
        follow_voice_events(false);
        set_call(no_call);
    }

    void on_event(const QJsonObject &event)
    {
        constexpr int message = 0, call = 3;
        const int type = event["data"]["message"]["type"].toInt();
        if (event["evt"] == "NOTIFICATION_CREATE" && type == message) {
            set_message(true);
        } else if (event["evt"] == "NOTIFICATION_CREATE" && type == call) {
            m_channel = event["data"]["channel_id"].toString();
            follow_voice_events(true);
            set_call(ringing);
        } else if (event["evt"] == "VOICE_STATE_DELETE" && m_call == ringing) {
            follow_voice_events(false);
            set_call(no_call);
        }
    }

    void follow_voice_events(bool follows)
    {
        for (const char *event : {"VOICE_STATE_CREATE", "VOICE_STATE_DELETE"})
            m_link.sendCommand(
                follows ? "SUBSCRIBE" : "UNSUBSCRIBE", {{"channel_id", m_channel}}, {{"evt", event}});
    }

    void set_message(bool has_message)
    {
        m_has_message = has_message;
        m_message_time = now_ms();
        m_message_date = QDateTime::currentDateTime();
        notify_data_changed();
    }

    void set_call(call_state call)
    {
        m_call = call;
        if (call == no_call)
            m_channel.clear();
        notify_data_changed();
    }

    QDiscord m_link{*m_secrets};
    call_state m_call = no_call;
    QString m_channel;
    bool m_has_message = false;
    qint64 m_message_time = 0;
    QDateTime m_message_date;
};
} // namespace

third_party_app_base_c *create_discord_c(const shared_secrets &secrets)
{
    return new discord_c(secrets);
}
