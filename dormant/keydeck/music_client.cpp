#include "dormant/keydeck/browser_sign_in.h"
#include "dormant/keydeck/clients.h"
#include "foundation/bytes.h"

#include <QJsonArray>
#include <QtEndian>

namespace
{
const app_row music_row = {.id = app_id::music,
    .name = "Spotify",
    .functions = {SKF_NEXT_TRACK, SKF_PREV_TRACK, SKF_PLAY_PAUSE},
    .keys = {"token", "re_token"}};
const sign_in_row music_sign_in = {
    .redirect_path = "/callback", .scope = "user-read-playback-state", .poll_period = 600};

struct player_status_t {
    qint32_le status = qint32_le(0);
    quint8 previous_disallowed = 1;
    quint8 next_disallowed = 1;
    quint8 playing = 0;
    quint8 fill = 0;
};
static_assert(sizeof(player_status_t) == 8);

// Asks the music service what its player is doing.
class spotify_c final : public app_client<media_player_app_i, browser_client>
{
public:
    explicit spotify_c(const shared_secrets &secrets)
        : app_client(music_row, music_sign_in, secrets)
    {
    }

private:
    bool can_skip_next() override { return !m_player.next_disallowed; }
    bool can_skip_prev() override { return !m_player.previous_disallowed; }
    bool is_playing() override { return m_player.playing; }
    bool is_paused() override { return !m_player.playing; }

    void poll() override
    {
        ask_service("/v1/me/player", {}, {}, [this](const web_requests::answer &answer) {
            read_player_answer(answer.json());
            notify_data_changed();
        });
    }

    // An empty answer after a good one means that nothing has changed.
    void read_player_answer(const QJsonObject &answer)
    {
        constexpr int good = 200, no_song = 401;
        if (answer.contains("error")) {
            m_player = {qint32_le(answer["error"]["status"].toInt()), 0, 0, 0};
            m_texts = {answer["error"]["message"].toString(), {}, {}};
        } else if (!answer.isEmpty()) {
            const QJsonValue forbidden = answer["actions"]["disallows"];
            m_player = {qint32_le(good), forbidden["skipping_prev"].toBool(),
                forbidden["skipping_next"].toBool(), answer["is_playing"].toBool()};
            QStringList artists;
            for (const QJsonValue &artist : answer["item"]["artists"].toArray())
                artists += artist["name"].toString();
            m_texts = {"OK", artists.join(','), answer["item"]["name"].toString()};
        }
        if (m_player.status == no_song || (answer.isEmpty() && m_player.status != good)) {
            m_player = {qint32_le(no_song)};
            m_texts = {"Currently no song playing", "NaN", "NaN"};
        }
    }

    void write_data(QDataStream &out) const override { out << raw_bytes(m_player); }

    void read_data(QDataStream &in) override { read_raw_value(in, m_player); }

    void write_details(QDataStream &out) const override
    {
        write_data(out);
        out << m_texts[0] << m_texts[1] << m_texts[2];
    }

    void read_details(QDataStream &in) override
    {
        read_data(in);
        in >> m_texts[0] >> m_texts[1] >> m_texts[2];
    }

    player_status_t m_player;
    std::array<QString, 3> m_texts; // message, artists, track
};
} // namespace

third_party_app_base_c *create_spotify_c(const shared_secrets &secrets)
{
    return new spotify_c(secrets);
}
