#include "utility/function_controls/microphone_recorder.h"

#include "foundation/log.h"

static QAudioFormat get_format()
{
    QAudioFormat format;
    format.setSampleRate(44100);
    format.setChannelCount(1);
    format.setSampleSize(16);
    format.setCodec("audio/pcm");
    format.setByteOrder(QAudioFormat::LittleEndian);
    format.setSampleType(QAudioFormat::SignedInt);
    return format;
}

mic_recorder_c::mic_recorder_c()
{
    m_play_later.setSingleShot(true);
    connect(&m_play_later, &QTimer::timeout, this, [this] { play_recording(); });
}

// The sound server writes names with underscores, and offers what a speaker plays as a source, too.
static QAudioDeviceInfo find_device(QAudio::Mode mode, const QString &name)
{
    const QString wanted = QString(name).replace('_', ' ');
    for (const QAudioDeviceInfo &device : QAudioDeviceInfo::availableDevices(mode))
        if (device.deviceName().replace('_', ' ').contains(wanted, Qt::CaseInsensitive)
            && !device.deviceName().endsWith(".monitor"))
            return device;
    return {};
}

bool mic_recorder_c::select_devices(const QString &name)
{
    const QAudioDeviceInfo microphone = find_device(QAudio::AudioInput, name);
    const QAudioDeviceInfo speaker = find_device(QAudio::AudioOutput, name);
    write_log(microphone.isNull() ? QString("Can't found input") : "input:" + microphone.deviceName());
    write_log(speaker.isNull() ? QString("Can't found output") : "output:" + speaker.deviceName());
    m_is_ready = !microphone.isNull() && !speaker.isNull();
    if (!m_is_ready || (m_input && microphone == m_microphone && speaker == m_speaker))
        return m_is_ready;

    stop();
    m_microphone = microphone;
    m_speaker = speaker;
    m_input = std::make_unique<QAudioInput>(microphone, get_format());
    m_output = std::make_unique<QAudioOutput>(speaker, get_format());
    // Later, because the client may release the recorder.
    const auto follow = [this](QAudio::State state) { this->follow(state); };
    connect(m_input.get(), &QAudioInput::stateChanged, this, follow, Qt::QueuedConnection);
    connect(m_output.get(), &QAudioOutput::stateChanged, this, follow, Qt::QueuedConnection);
    return true;
}

bool mic_recorder_c::record(qint64 duration, int play_delay, int, bool auto_play)
{
    constexpr qint64 longest = 10 * 60 * 1000; // it stands in memory
    if (duration <= 0 || duration > longest)
        return false;
    stop();
    const qint64 size = get_format().bytesForDuration(duration * 1000);
    m_recording.fill(0, int(size - size % 16));
    m_recorded = 0;
    m_stream = m_input ? m_input->start() : nullptr;
    if (!m_stream || m_input->error() != QAudio::NoError) {
        write_log("record sound error");
        return false;
    }
    connect(m_stream, &QIODevice::readyRead, this, [this] { take_sound(); });
    if (auto_play)
        m_play_later.start(std::max(0, play_delay));
    return m_is_ready;
}

void mic_recorder_c::take_sound()
{
    const qint64 read = m_stream->read(m_recording.data() + m_recorded, m_recording.size() - m_recorded);
    m_recorded += std::max<qint64>(0, read);
    if (m_recorded == m_recording.size())
        QTimer::singleShot(0, m_input.get(), &QAudioInput::stop); // not within the stream's own call
}

bool mic_recorder_c::play_recording()
{
    if (!m_output)
        return false;
    m_output->stop();
    m_played.close();
    m_played.open(QIODevice::ReadOnly);
    m_output->start(&m_played);
    return m_is_ready && m_output->error() == QAudio::NoError;
}

void mic_recorder_c::stop()
{
    m_play_later.stop();
    if (!m_input)
        return;
    m_input->stop();
    m_output->stop();
}

void mic_recorder_c::follow(QAudio::State state)
{
    if (m_client && (state == QAudio::StoppedState || state == QAudio::IdleState))
        m_client->on_recorder_state_changed(this);
}
