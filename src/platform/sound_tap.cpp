#include "platform/sound_tap.h"
#include "platform/pulse.h"

#include <mutex>

// The library calls the three operations on a thread of its own.
struct sound_tap::stream {
    void on_server_state();
    void on_samples();
    void fall_silent();

    QByteArray source;
    pa_threaded_mainloop *loop = pa_threaded_mainloop_new();
    pa_context *context = nullptr;
    pa_stream *recording = nullptr;

    std::mutex mutex;
    QVector<sample> samples;
};

sound_tap::sound_tap(int kept_samples, const QString &speaker)
    : m_stream(new stream{.source = speaker.isEmpty() ? "@DEFAULT_MONITOR@" : speaker.toUtf8() + ".monitor",
        .samples = QVector<sample>(kept_samples)})
{
    m_stream->context = make_pulse_context(m_stream->loop);
    pa_context_set_state_callback(
        m_stream->context, [](pa_context *, void *self) { static_cast<stream *>(self)->on_server_state(); },
        m_stream.get());
    pa_context_connect(m_stream->context, nullptr, PA_CONTEXT_NOAUTOSPAWN, nullptr);
    pa_threaded_mainloop_start(m_stream->loop);
}

sound_tap::~sound_tap()
{
    pa_threaded_mainloop_stop(m_stream->loop);
    pa_context_disconnect(m_stream->context);
    if (m_stream->recording)
        pa_stream_unref(m_stream->recording);
    pa_context_unref(m_stream->context);
    pa_threaded_mainloop_free(m_stream->loop);
}

QVector<sound_tap::sample> sound_tap::latest() const
{
    const std::lock_guard lock(m_stream->mutex);
    return {m_stream->samples.cbegin(), m_stream->samples.cend()};
}

void sound_tap::stream::on_server_state()
{
    if (pa_context_get_state(context) != PA_CONTEXT_READY)
        return;
    constexpr pa_sample_spec format{PA_SAMPLE_S16NE, rate, 2};
    constexpr pa_buffer_attr buffer{.maxlength = uint32_t(-1), .fragsize = rate / 50 * sizeof(sample)};
    // PipeWire does not know "@DEFAULT_MONITOR@": without this property it gives the microphone.
    pa_proplist *properties = pa_proplist_new();
    pa_proplist_sets(properties, "stream.capture.sink", "true");
    recording = pa_stream_new_with_proplist(context, "Lighting", &format, nullptr, properties);
    pa_proplist_free(properties);
    if (!recording)
        return;
    pa_stream_set_read_callback(
        recording, [](pa_stream *, size_t, void *self) { static_cast<stream *>(self)->on_samples(); }, this);
    const auto on_break = [](pa_stream *, void *self) { static_cast<stream *>(self)->fall_silent(); };
    pa_stream_set_state_callback(recording, on_break, this);
    pa_stream_set_suspended_callback(recording, on_break, this);
    pa_stream_connect_record(recording, source.constData(), &buffer, PA_STREAM_ADJUST_LATENCY);
}

void sound_tap::stream::on_samples()
{
    const void *bytes = nullptr;
    size_t size = 0;
    while (pa_stream_peek(recording, &bytes, &size) == 0 && size > 0) {
        if (const auto *fresh = static_cast<const sample *>(bytes)) { // else a hole
            const std::lock_guard lock(mutex);
            const int total = int(size / sizeof(sample));
            const int count = std::min(total, samples.size());
            std::copy_n(fresh + total - count, count, std::shift_left(samples.begin(), samples.end(), count));
        }
        pa_stream_drop(recording);
    }
}

void sound_tap::stream::fall_silent()
{
    const std::lock_guard lock(mutex);
    samples.fill({});
}
