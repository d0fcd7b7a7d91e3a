#include "dormant/keydeck/browser_sign_in.h"
#include "dormant/keydeck/clients.h"
#include "dormant/keydeck/studio_hotkeys.h"
#include "platform/clock.h"
#include "platform/input.h"
#include "platform/installed_programs.h"

#include <QFileInfo>
#include <QJsonArray>

namespace
{
const app_row live_row = {.id = app_id::live_streaming,
    .name = "Twitch Studio",
    .functions = {SKF_STREAMING},
    .installed_as = "Twitch Studio",
    .keys = {"token", "re_token"},
    .group = "Twitch",
    .description = 1063,
    .help = "Help/live"};
const sign_in_row live_sign_in = {.redirect_path = "",
    .scope = "user:read:email",
    .ports = {4368, 3548, 6974, 1264, 8468, 2546, 1843, 8425, 2354, 2158},
    .has_secret_in_form = true,
    .poll_period = 5000};

// Asks the service whether the user is live; starts and stops the stream by typing the studio's hotkeys.
class twitch_c final : public app_client<streaming_app_i, browser_client>
{
public:
    explicit twitch_c(const shared_secrets &secrets)
        : app_client(live_row, live_sign_in, secrets)
    {
    }
    ~twitch_c() override { release_keys(); }

private:
    static QString studio_folder()
    {
        const QString program =
            find_installed_program(live_row.installed_as).value_or(installed_program()).path;
        return program.isEmpty() ? QString() : QFileInfo(program).canonicalPath();
    }
    bool is_installed() override { return !studio_folder().isEmpty(); }

    bool is_streaming() override { return m_is_live; }
    void start_stream() override { type_hotkey(true); }
    void stop_stream() override { type_hotkey(false); }

    void on_signed_in() override { m_login.clear(); }
    void poll() override { m_login.isEmpty() ? request_user() : request_stream_state(); }
    web_requests::headers headers() const { return {{"Client-Id", setting("client_id").toUtf8()}}; }

    void request_user()
    {
        ask_service("/helix/users", {}, headers(), [this](const web_requests::answer &answer) {
            const QJsonArray users = answer.json().value("data").toArray();
            m_status = answer.status;
            m_status_text = answer.is_good() ? "OK" : answer.json().value("message").toString();
            m_login = users.isEmpty() ? QString() : users.last()["login"].toString();
            if (!m_login.isEmpty())
                request_stream_state();
        });
    }

    void request_stream_state()
    {
        ask_service("/helix/streams", {{"user_login", m_login}}, headers(),
            [this](const web_requests::answer &answer) {
                m_status = answer.status;
                if (answer.is_good() && !answer.json().isEmpty())
                    m_is_live = answer.json().value("data")[0]["type"] == "live";
                notify_data_changed();
            });
    }

    void forget() override
    {
        m_status_text.clear();
        m_login.clear();
        m_status = 401;
        m_is_live = false;
        notify_data_changed();
    }

    void type_hotkey(bool starts)
    {
        if (get_state() != app_linked || !m_held.isEmpty())
            return;
        m_held = find_studio_hotkey(studio_folder(), starts).value_or(QVector<quint8>());
        for (const quint8 usage : std::as_const(m_held))
            send_key(usage, true);
        call_after(300, this, [this] { release_keys(); });
    }

    void release_keys()
    {
        for (const quint8 usage : std::exchange(m_held, {}))
            send_key(usage, false);
    }

    void write_data(QDataStream &out) const override { out << m_status << m_is_live; }
    void read_data(QDataStream &in) override { in >> m_status >> m_is_live; }
    void write_details(QDataStream &out) const override
    {
        out << m_status_text << m_login << m_status << m_is_live;
    }
    void read_details(QDataStream &in) override { in >> m_status_text >> m_login >> m_status >> m_is_live; }

    QString m_status_text;
    QString m_login;
    int m_status = 0;
    bool m_is_live = false;
    QVector<quint8> m_held;
};
} // namespace

third_party_app_base_c *create_twitch_c(const shared_secrets &secrets)
{
    return new twitch_c(secrets);
}
