#include "foundation/log.h"
#include "keydeck/services/app_client.h"
#include "keydeck/services/setup_page.h"
#include "keydeck/services/studio_link.h"

namespace
{
enum value { address, password, port };

const setup_row studio_setup = {.name = "obs_setup_fm_c",
    .pictures = "OBS",
    .title = 1089,
    .introduction = 1090,
    .request = 1091,
    .success = 1092,
    .links = {{"btn_open_toturial", 1040, "Help/studio"}},
    .entries = {{.name = "ip", .text = 1093, .value = address, .complaint = 1096},
        {.name = "port", .text = 1094, .value = port, .complaint = 1097, .is_port = true},
        {.name = "pw", .text = 1095, .value = password, .complaint = 1098, .is_secret = true}},
    .failures = {{app_unlinked, 1101}, {app_silent, 5520}}};

const app_row studio_row = {.id = app_id::studio,
    .name = "OBS",
    .functions = {SKF_STREAMING},
    .program = "obs64.exe",
    .installed_as = "OBS Studio",
    .keys = {"SERVER_IP", "SERVER_PASSWORD", "SERVER_PORT"},
    .description = 1088,
    .help = "Help/studio",
    .setup = &studio_setup};

// Follows the studio's stream, and starts and stops it.
class obs_c final : public app_client<streaming_app_i>
{
public:
    explicit obs_c(const shared_secrets &secrets)
        : app_client(studio_row, secrets)
    {
        connect(&m_link, &QtObsWebsocket::onObsConnected, this, [this] { set_state(app_linked); });
        connect(&m_link, &QtObsWebsocket::onStreamingStatusChanged, this, &obs_c::set_streaming);
        connect(&m_link, &QtObsWebsocket::onObsDisconnected, this, [this] {
            set_streaming(false);
            if (get_state() == app_linked)
                connect_again();
            else
                set_state(m_link.hasAnswered() ? app_unlinked : app_silent);
        });
    }

private:
    bool is_configured() const { return !m_values.contains(QString()) && m_values[port].toUShort() > 0; }
    void on_loaded() override { set_state(is_configured() ? app_linked : app_unlinked); }
    void authorize() override { is_configured() ? connect_app() : set_state(app_unlinked); }

    void connect_app() override
    {
        if (!is_configured())
            write_log("OBS connect failed");
        else if (m_link.isIdle())
            m_link.connectObs(m_values[address], m_values[port].toUShort(), m_values[password]);
    }

    void disconnect_app() override
    {
        m_link.disconnectObs();
        set_streaming(false);
    }

    void write_values(QDataStream &out) const override
    {
        out << m_values[address] << m_values[password]
            << (m_values[port].isEmpty() ? -1 : m_values[port].toInt());
    }

    void read_values(QDataStream &in) override
    {
        int number = -1;
        in >> m_values[address] >> m_values[password] >> number;
        m_values[port] = number < 0 ? QString() : QString::number(number);
    }

    void write_data(QDataStream &out) const override { out << m_is_streaming; }
    void read_data(QDataStream &in) override { in >> m_is_streaming; }

    bool is_streaming() override { return m_is_streaming; }
    void start_stream() override { m_link.startStream(); }
    void stop_stream() override { m_link.stopStream(); }

    void set_streaming(bool is_streaming)
    {
        if (std::exchange(m_is_streaming, is_streaming) != is_streaming)
            notify_data_changed();
    }

    QtObsWebsocket m_link;
    bool m_is_streaming = false;
};
} // namespace

third_party_app_base_c *create_obs_c(const shared_secrets &secrets)
{
    return new obs_c(secrets);
}
