#include "platform/sounds.h"

#include <QFile>
#include <QtConcurrent>

#include <pulse/simple.h>

using stop_flag = std::shared_ptr<std::atomic<bool>>;

struct wave {
    pa_sample_spec format = {PA_SAMPLE_INVALID, 0, 0};
    QByteArray samples;
};

static wave read_wave(const QString &path)
{
    wave sound;
    QFile file(path);
    if (!file.open(QFile::ReadOnly) || !file.read(12).startsWith("RIFF"))
        return sound;
    for (;;) {
        const QByteArray head = file.read(8);
        if (head.size() < 8)
            return sound;
        const qint64 size = qFromLittleEndian<quint32>(head.data() + 4);
        const QByteArray block = file.read(std::min(size + size % 2, file.size()));
        if (head.startsWith("fmt ") && block.size() >= 16 && qFromLittleEndian<quint16>(block.data()) == 1
            && qFromLittleEndian<quint16>(block.data() + 14) == 16) {
            sound.format.format = PA_SAMPLE_S16LE;
            sound.format.channels = quint8(block[2]);
            sound.format.rate = qFromLittleEndian<quint32>(block.data() + 4);
        } else if (head.startsWith("data")) {
            sound.samples = block;
            return sound;
        }
    }
}

static void set_volume(QByteArray &samples, int volume)
{
    auto *sample = reinterpret_cast<qint16 *>(samples.data());
    for (int i = 0; i < samples.size() / 2; ++i)
        sample[i] = qint16(sample[i] * volume / 100);
}

static pa_channel_map map_of(int speaker)
{
    static const QMap<int, pa_channel_position_t> positions = {{0x001, PA_CHANNEL_POSITION_FRONT_LEFT},
        {0x002, PA_CHANNEL_POSITION_FRONT_RIGHT}, {0x004, PA_CHANNEL_POSITION_FRONT_CENTER},
        {0x008, PA_CHANNEL_POSITION_LFE}, {0x010, PA_CHANNEL_POSITION_REAR_LEFT},
        {0x020, PA_CHANNEL_POSITION_REAR_RIGHT}, {0x200, PA_CHANNEL_POSITION_SIDE_LEFT},
        {0x400, PA_CHANNEL_POSITION_SIDE_RIGHT}};
    return {1, {positions.value(speaker, PA_CHANNEL_POSITION_MONO)}};
}

// In small pieces, so that it can be stopped at once.
static void play_wave(const QString &path, int volume, int speaker, const stop_flag &is_stopped)
{
    wave sound = read_wave(path);
    if (!pa_sample_spec_valid(&sound.format))
        return;
    set_volume(sound.samples, volume);
    const int frame = int(pa_frame_size(&sound.format));
    const int piece = int(sound.format.rate) / 20 * frame;
    const int end = sound.samples.size() / frame * frame;
    const pa_buffer_attr buffer = {quint32(-1), quint32(2 * piece), quint32(-1), quint32(-1), quint32(-1)};
    const pa_channel_map map = map_of(speaker);
    pa_simple *stream = pa_simple_new(nullptr, "Vexlor Plexa", PA_STREAM_PLAYBACK, nullptr, "Notice",
        &sound.format, speaker && sound.format.channels == 1 ? &map : nullptr, &buffer, nullptr);
    if (!stream)
        return;
    for (int at = 0; at < end && !*is_stopped; at += piece)
        if (pa_simple_write(stream, sound.samples.data() + at, size_t(std::min(piece, end - at)), nullptr)
            != 0)
            break;
    if (!*is_stopped)
        pa_simple_drain(stream, nullptr);
    pa_simple_free(stream);
}

sound_player::sound_player()
{
    connect(&m_playing, &QFutureWatcher<void>::finished, this, [this] {
        if (is_playing())
            emit finished(std::exchange(m_file, {}));
    });
}

void sound_player::play(const QString &file, int volume, int speaker)
{
    stop();
    m_file = file;
    m_is_stopped = std::make_shared<std::atomic<bool>>(false);
    m_playing.setFuture(
        QtConcurrent::run([file, speaker, volume = std::clamp(volume, 0, 100), is_stopped = m_is_stopped] {
            play_wave(file, volume, speaker, is_stopped);
        }));
}

void sound_player::stop()
{
    if (m_is_stopped)
        *m_is_stopped = true;
    m_file.clear();
}

#include "moc_sounds.cpp" // apart from the others, which programs without sound need
