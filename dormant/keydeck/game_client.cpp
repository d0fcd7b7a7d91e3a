#include "dormant/keydeck/clients.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "keydeck/services/setup_page.h"
#include "platform/clock.h"
#include "platform/library.h"
#include "platform/processes.h"

#include <QDateTime>
#include <QFile>

#include <mutex>

namespace
{
enum value { account, password, code };

const setup_row game_setup = {.name = "steam_setup_fm_c",
    .pictures = "steam",
    .title = 1073,
    .introduction = 1074,
    .request = 1075,
    .success = 1077,
    .links = {{"btn_open_toturial", 1078, "Help/game"}},
    .entries = {{.name = "app_id", .text = 1079, .value = account, .is_repeated = true},
        {.name = "app_secret", .text = 1080, .value = password, .is_secret = true}},
    .failures = {{app_unlinked, 1055}},
    .policy = 1081,
    .code_request = 1076};

const app_row game_row = {.id = app_id::game,
    .name = "Steam",
    .functions = {SKF_INSTANT_MSG, SKF_INSTANT_CALL},
    .program = "steam.exe",
    .installed_as = "Steam",
    .keys = {"username", "password", "verifycode"},
    .description = 1083,
    .help = "Help/game",
    .setup = &game_setup};

const QStringList status_names = {"UserName_or_Password_empty", "UserName_or_Password_or_guard_code_empty",
    "UserName_or_Password_or_TwoFactorAuth_empty", "Connecting_to_Steam", "Connected_to_Steam_ID",
    "Reconnecting_in_5s", "This_account_is_Steam_Guard_Protected",
    "Please_enter_your_two_factor_auth_code_from_your_authenticator_app",
    "Please_enter_the_auth_code_sent_to_the_email", "Please_enter_the_auth_code", "Unable_to_logon_to_Steam",
    "Successfully_logged_on", "Logged_off_of_steam", "Updating_sentryfile_start", "Updating_sentryfile_done",
    "Someone_messaged_you_ID", "Someone_call_you", "Logout_of_steam"};
enum status {
    last_empty_value = 2,
    first_wish_for_code = 6,
    wants_second_factor = 7,
    last_wish_for_code = 9,
    refused = 10,
    signed_in = 11,
    message = 15,
    call = 16
};

// Hears of messages and calls through the game service's bridge library; each shows for three seconds.
class steam_c final : public app_client<steam_app_i, app_client<instant_msg_app_i>>
{
public:
    steam_c(const shared_secrets &secrets, const QString &libraries)
        : app_client(game_row, secrets)
        , m_folder(libraries.isEmpty() ? global_func_c::get_data_path() + "keydeck/steam/" : libraries)
    {
        m_shown.setSingleShot(true);
        connect(&m_shown, &QTimer::timeout, this, [this] {
            m_has_message = m_has_call = false;
            notify_data_changed();
        });
    }

    ~steam_c() override
    {
        const std::lock_guard lock(listener_mutex);
        if (listener == this)
            listener = nullptr;
    }

private:
    // The bridge calls back on a thread of its own, without saying whom it means.
    static inline std::mutex listener_mutex;
    static inline steam_c *listener = nullptr;
    static void steam_status_callback(int status)
    {
        const std::lock_guard lock(listener_mutex);
        if (steam_c *client = listener)
            QMetaObject::invokeMethod(
                client, [client, status] { client->event_steam(status); }, Qt::QueuedConnection);
    }

    void on_loaded() override
    {
        const QString path = native_file_name(m_folder + "CppDll.dll");
        if (!QFile::exists(path))
            write_log(QString("Can't find steam_dll, %1").arg(path));
        static auto &bridge = *new loaded_library(path, // never unloaded: its threads go on
            {"SetDllPath", "Init", "InitTwoFactorAuth", "Logout", "InitGuardCode",
                "onHandlerStatusCallback"});
        if (!bridge.is_complete())
            return write_log("Initial steam dll device failed");
        m_bridge = &bridge;
        {
            const std::lock_guard lock(listener_mutex);
            listener = this;
        }
        bridge.function<void(void (*)(int))>("onHandlerStatusCallback")(steam_status_callback);
        bridge.function<void(const char *)>("SetDllPath")(
            qPrintable(native_file_name(m_folder + "SteamDll.dll")));
    }

    void connect_app() override { }
    void disconnect_app() override { }

    void authorize() override
    {
        if (!m_bridge || m_values[account].isEmpty() || m_values[password].isEmpty())
            return set_state(app_unlinked);
        const QByteArray name = m_values[account].toLocal8Bit(), secret = m_values[password].toLocal8Bit();
        if (m_status < first_wish_for_code || m_status > last_wish_for_code)
            return m_bridge->function<void(const char *, const char *)>("Init")(name, secret);
        m_bridge->function<void(const char *, const char *, const char *)>(m_status == wants_second_factor
                ? "InitTwoFactorAuth"
                : "InitGuardCode")(name, secret, qPrintable(m_values[code]));
    }

    void event_steam(int status)
    {
        m_status = status;
        if (status == signed_in) {
            set_state(app_linked);
        } else if (status >= first_wish_for_code && status <= last_wish_for_code) {
            set_state(app_wants_code);
        } else if (status == refused || status <= last_empty_value) {
            set_state(app_unlinked);
        } else if (status == message || status == call) {
            (status == message ? m_has_message : m_has_call) = true;
            note_event();
        }
        qDebug("steam_c::event_steam : %s %d", qPrintable(status_names.value(status)), get_state());
    }

    void note_event()
    {
        m_event_time = now_ms();
        m_event_date = QDateTime::currentDateTime();
        m_shown.start(real_ms(3000));
        notify_data_changed();
    }

    void set_username(const QString &name) override { m_values[account] = name; }
    void set_password(const QString &secret) override { m_values[password] = secret; }
    QString get_username() override { return m_values[account]; }
    QString get_password() override { return m_values[password]; }
    void set_verifycode(const QString &guard) override { m_values[code] = guard; }
    void set_account(const QString &name, const QString &secret, const QString &guard) override
    {
        m_values = QStringList{name, secret, guard};
        save_settings();
    }

    bool has_new_message() override { return m_has_message; }
    qint64 get_message_age() override { return now_ms() - m_event_time; }
    bool is_call_incoming() override { return m_has_call; }
    bool is_in_call() override { return false; }
    void accept_call() override { }
    void hang_up_call() override { }
    void clear_message() override
    {
        m_has_message = false;
        note_event();
    }

    void write_data(QDataStream &out) const override
    {
        out << m_status << m_has_call << m_has_message << m_event_date;
    }
    void read_data(QDataStream &in) override
    {
        in >> m_status >> m_has_call >> m_has_message >> m_event_date;
    }

    // The places of password and code stay empty.
    void write_details(QDataStream &out) const override
    {
        out << m_status << status_names.value(m_status) << m_values[account] << QString() << QString()
            << m_has_call << m_has_message;
    }

    void read_details(QDataStream &in) override
    {
        QString unused;
        in >> m_status >> unused >> m_values[account] >> unused >> unused >> m_has_call >> m_has_message;
    }

    const QString m_folder;
    loaded_library *m_bridge = nullptr;
    int m_status = 0;
    bool m_has_message = false;
    bool m_has_call = false;
    qint64 m_event_time = now_ms();
    QDateTime m_event_date = QDateTime::currentDateTime();
    QTimer m_shown;
};
} // namespace

third_party_app_base_c *create_steam_c(const shared_secrets &secrets, const QString &libraries)
{
    return new steam_c(secrets, libraries);
}
