// The stand-in of the audio SDK: it keeps what it is told, and plays the speaker test.

#include "contracts/audio_sdk.h"
#include "platform/sounds.h"
#include "simulated/audio/audio_notes.h"

#include <QMap>

#define EXPORTED extern "C" __attribute__((visibility("default")))
#define KEEPS(name)                                                                                          \
    void set_##name(int, int pid, int value) override                                                        \
    {                                                                                                        \
        keep(pid, #name, value);                                                                             \
    }

namespace
{
void keep(int pid, const QString &name, const QVariant &value)
{
    audio_notes(QString::number(pid)).set_plain_value(name, value);
}

int kept(int pid, const char *name)
{
    return audio_notes(QString::number(pid)).plain_value(name).toInt();
}

class played_sdk final : public vexlor_xear_i
{
public:
    played_sdk()
    {
        QObject::connect(&m_player, &sound_player::finished, [this] {
            if (vexlor_xear_client_i *client = m_clients.value(m_playing))
                client->on_xear_play_finished();
        });
    }

    void initialize(const char16_t *, int, const char16_t *) override { }
    void set_client(vexlor_xear_client_i *client, int, int pid) override { m_clients[pid] = client; }
    void set_device_profile(int, int, int, int, int, int, const char *) override { }
    void start() override { }
    const char16_t *get_driver_version(int, int) override { return u"1.0.0.1"; }
    int is_mic_monitor_mute(int, int pid) override { return kept(pid, "mic_monitor_mute"); }
    void set_mic_monitor_mute(int, int pid, int value) override
    {
        keep(pid, "mic_monitor_mute", value);
        keep(pid, "mic_monitor_mutes", kept(pid, "mic_monitor_mutes") + 1); // so often it was told
    }
    KEEPS(sample_rate)
    KEEPS(bit_depth)
    KEEPS(mic_sample_rate)
    KEEPS(surround_headphone_status)
    KEEPS(surround_headphone_mode)
    KEEPS(surround_headphone_room_size)
    KEEPS(eq_status)
    KEEPS(audio_brilliant_status)
    KEEPS(audio_brilliant)
    KEEPS(voice_clarity_status)
    KEEPS(voice_clarity)
    KEEPS(voice_clarity_noise_suppression)
    KEEPS(ENC_status)
    KEEPS(magic_voice)
    KEEPS(magic_voice_mode)
    int get_sample_rate(int, int pid) override { return kept(pid, "sample_rate"); }
    int get_bit_depth(int, int pid) override { return kept(pid, "bit_depth"); }
    int get_mic_sample_rate(int, int pid) override { return kept(pid, "mic_sample_rate"); }
    int get_surround_headphone_status(int, int pid) override
    {
        return kept(pid, "surround_headphone_status");
    }
    void set_eq(int, int pid, int band, int gain) override { keep(pid, QString("eq_%1").arg(band), gain); }
    void set_led_color(int, int pid, int red, int green, int blue) override
    {
        keep(pid, "led", red << 16 | green << 8 | blue);
    }
    void set_led_color_cycle(int, int pid, const char *table, int, int) override
    {
        keep(pid, "led", QByteArray(table, 3).toHex().toInt(nullptr, 16));
    }
    void stop_test_sound() override { m_player.stop(); }

    void play_test_sound(int, int pid, int speaker, const char16_t *file) override
    {
        keep(m_playing = pid, "speaker", speaker);
        m_player.play(QString::fromUtf16(file), 100, speaker);
    }

private:
    QMap<int, vexlor_xear_client_i *> m_clients;
    sound_player m_player;
    int m_playing = 0;
};

std::unique_ptr<played_sdk> sdk;
} // namespace

EXPORTED void init_module() { }
EXPORTED void exit_module() { }

EXPORTED vexlor_xear_i *create_vexlor_xear()
{
    return (sdk = std::make_unique<played_sdk>()).get();
}

EXPORTED void release_vexlor_xear()
{
    sdk.reset();
}
