#include "platform/sound_loop.h"
#include "platform/pulse.h"

namespace
{
constexpr pa_sample_spec format{PA_SAMPLE_S16NE, 48000, 1};
constexpr uint32_t bytes_per_ms = format.rate / 1000 * 2;
constexpr uint32_t any = uint32_t(-1);

pa_cvolume volume_of(double gain)
{
    pa_cvolume volume;
    return *pa_cvolume_set(&volume, format.channels, pa_sw_volume_from_linear(gain));
}
} // namespace

// The operations run on the library's thread, or with its lock.
struct sound_loop::streams {
    void open();
    void pass_on();
    void send_level();
    void ask_level();
    void take_level(const pa_sink_input_info &told);
    void follow_mute();
    bool is_playing_known() const { return playing && pa_stream_get_state(playing) == PA_STREAM_READY; }

    sound_loop *owner;
    QByteArray microphone, speaker;
    sound_loop::level level;
    int changes_under_way = 0; // our own: meanwhile the server tells of older levels

    pa_threaded_mainloop *loop = pa_threaded_mainloop_new();
    pa_context *context = nullptr;
    pa_stream *recording = nullptr, *playing = nullptr;
};

sound_loop::sound_loop(const QString &microphone, const QString &speaker, level first)
    : m_streams(new streams{this, microphone.toUtf8(), speaker.toUtf8(), first})
{
    pa_context *context = m_streams->context = make_pulse_context(m_streams->loop);
    pa_context_set_state_callback(
        context,
        [](pa_context *context, void *self) {
            if (pa_context_get_state(context) == PA_CONTEXT_READY)
                static_cast<streams *>(self)->open();
        },
        m_streams.get());
    pa_context_set_subscribe_callback(
        context,
        [](pa_context *, pa_subscription_event_type_t, uint32_t, void *self) {
            static_cast<streams *>(self)->ask_level();
        },
        m_streams.get());
    pa_context_connect(context, nullptr, PA_CONTEXT_NOAUTOSPAWN, nullptr);
    pa_threaded_mainloop_start(m_streams->loop);
}

sound_loop::~sound_loop()
{
    pa_threaded_mainloop_stop(m_streams->loop);
    pa_context_disconnect(m_streams->context);
    for (pa_stream *stream : {m_streams->recording, m_streams->playing})
        if (stream)
            pa_stream_unref(stream);
    pa_context_unref(m_streams->context);
    pa_threaded_mainloop_free(m_streams->loop);
}

void sound_loop::set_level(level wanted)
{
    const pulse_lock lock(m_streams->loop);
    m_streams->level = wanted;
    m_streams->send_level();
}

void sound_loop::streams::open()
{
    playing = pa_stream_new(context, "Sidetone", &format, nullptr);
    recording = pa_stream_new(context, "Sidetone", &format, nullptr);
    if (!playing || !recording)
        return;
    for (pa_stream *stream : {recording, playing})
        pa_stream_set_state_callback(
            stream, [](pa_stream *, void *self) { static_cast<streams *>(self)->send_level(); }, this);
    pa_stream_set_read_callback(
        recording, [](pa_stream *, size_t, void *self) { static_cast<streams *>(self)->pass_on(); }, this);

    constexpr int flags = PA_STREAM_ADJUST_LATENCY | PA_STREAM_DONT_MOVE | PA_STREAM_START_CORKED;
    constexpr pa_buffer_attr buffer{.maxlength = any,
        .tlength = 20 * bytes_per_ms,
        .prebuf = any,
        .minreq = any,
        .fragsize = 5 * bytes_per_ms};
    const pa_cvolume volume = volume_of(level.gain);
    pa_stream_connect_playback(playing, speaker.constData(), &buffer,
        pa_stream_flags_t(flags | (level.is_muted ? PA_STREAM_START_MUTED : PA_STREAM_START_UNMUTED)),
        &volume, nullptr);
    pa_stream_connect_record(recording, microphone.constData(), &buffer, pa_stream_flags_t(flags));
    start(pa_context_subscribe(context, PA_SUBSCRIPTION_MASK_SINK_INPUT, nullptr, nullptr));
}

// What the speaker has no room for is dropped, or the delay would grow.
void sound_loop::streams::pass_on()
{
    const void *bytes = nullptr;
    size_t size = 0;
    while (pa_stream_peek(recording, &bytes, &size) == 0 && size > 0) {
        if (bytes && is_playing_known() && pa_stream_writable_size(playing) > 0)
            pa_stream_write(playing, bytes, size, nullptr, 0, PA_SEEK_RELATIVE);
        pa_stream_drop(recording);
    }
}

void sound_loop::streams::send_level()
{
    if (!is_playing_known())
        return;
    const pa_cvolume volume = volume_of(level.gain);
    const uint32_t index = pa_stream_get_index(playing);
    ++changes_under_way;
    start(pa_context_set_sink_input_volume(context, index, &volume, nullptr, nullptr));
    start(pa_context_set_sink_input_mute(
        context, index, level.is_muted,
        [](pa_context *, int, void *self) { --static_cast<streams *>(self)->changes_under_way; }, this));
    follow_mute();
}

void sound_loop::streams::follow_mute()
{
    for (pa_stream *stream : {recording, playing})
        start(pa_stream_cork(stream, level.is_muted, nullptr, nullptr));
}

void sound_loop::streams::ask_level()
{
    if (is_playing_known())
        start(pa_context_get_sink_input_info(
            context, pa_stream_get_index(playing),
            [](pa_context *, const pa_sink_input_info *told, int, void *self) {
                if (told)
                    static_cast<streams *>(self)->take_level(*told);
            },
            this));
}

void sound_loop::streams::take_level(const pa_sink_input_info &told)
{
    const pa_volume_t loudest = std::min(pa_cvolume_max(&told.volume), PA_VOLUME_NORM);
    if (changes_under_way
        || (loudest == pa_sw_volume_from_linear(level.gain) && bool(told.mute) == level.is_muted))
        return;
    level = {pa_sw_volume_to_linear(loudest), bool(told.mute)};
    follow_mute();
    QMetaObject::invokeMethod(
        owner, [owner = owner, now = level] { emit owner->changed(now.gain, now.is_muted); },
        Qt::QueuedConnection);
}

#include "moc_sound_loop.cpp" // apart from the others, which programs without sound need
