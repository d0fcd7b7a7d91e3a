#include "platform/audio.h"
#include "platform/clock.h"
#include "platform/pulse.h"

#include <QMap>

// What the sound server says about one direction.
struct audio_state {
    QString default_device; // empty when there is none
    double level = 0;
    bool is_muted = false;
    pa_cvolume channels = {};
    QVector<audio_device> devices;
};

// The library speaks to the sound server on a thread of its own. After every change there it asks for the
// whole state again and hands it to the owner's thread, which compares it with what it knew.
struct audio_control::server {
    explicit server(audio_control *owner);
    ~server();
    void connect();
    void disconnect();

    // The owner's thread
    void take(const std::array<audio_state, 2> &now, bool is_connected, int levels_heard);

    // The library's thread
    void ask();
    void add_device(audio_end end, const char *id, const char *name, bool is_enabled,
        const pa_cvolume &channels, bool is_muted);
    void add_card(const pa_card_info &card);
    void tell(bool is_connected);

    audio_control *owner;
    std::array<audio_state, 2> state;
    bool is_known = false;
    std::optional<double> wanted[2]; // levels that the server has yet to tell of
    int levels_sent = 0;

    pa_threaded_mainloop *loop = pa_threaded_mainloop_new();
    pa_context *context = nullptr;
    std::array<audio_state, 2> next;
    bool is_asking = false;
    int levels_heard = 0; // by the server before this question
    bool has_changed = false; // since the question was asked
};

audio_control::server::server(audio_control *owner)
    : owner(owner)
{
    pa_threaded_mainloop_start(loop);
    connect();
}

audio_control::server::~server()
{
    disconnect();
    pa_threaded_mainloop_stop(loop);
    pa_threaded_mainloop_free(loop);
}

void audio_control::server::connect()
{
    const pulse_lock lock(loop);
    context = make_pulse_context(loop);
    pa_context_set_state_callback(
        context,
        [](pa_context *context, void *self) {
            const pa_context_state_t state = pa_context_get_state(context);
            if (state == PA_CONTEXT_READY) {
                const int wanted = PA_SUBSCRIPTION_MASK_SINK | PA_SUBSCRIPTION_MASK_SOURCE
                    | PA_SUBSCRIPTION_MASK_SERVER | PA_SUBSCRIPTION_MASK_CARD;
                start(pa_context_subscribe(context, pa_subscription_mask_t(wanted), nullptr, nullptr));
                static_cast<server *>(self)->ask();
            } else if (!PA_CONTEXT_IS_GOOD(state)) {
                static_cast<server *>(self)->tell(false);
            }
        },
        this);
    pa_context_set_subscribe_callback(
        context,
        [](pa_context *, pa_subscription_event_type_t, uint32_t, void *self) {
            static_cast<server *>(self)->ask();
        },
        this);
    is_asking = has_changed = false;
    pa_context_connect(context, nullptr, PA_CONTEXT_NOFLAGS, nullptr);
}

void audio_control::server::disconnect()
{
    const pulse_lock lock(loop);
    pa_context_set_state_callback(context, nullptr, nullptr);
    pa_context_disconnect(context);
    pa_context_unref(context);
}

// The answers come in the order of the questions, the cards' last.
void audio_control::server::ask()
{
    has_changed = is_asking;
    if (is_asking)
        return;
    is_asking = true;
    levels_heard = levels_sent;
    next = {};
    start(pa_context_get_server_info(
        context,
        [](pa_context *, const pa_server_info *info, void *self) {
            if (!info)
                return;
            static_cast<server *>(self)->next[0].default_device = info->default_sink_name;
            static_cast<server *>(self)->next[1].default_device = info->default_source_name;
        },
        this));
    start(pa_context_get_sink_info_list(
        context,
        [](pa_context *, const pa_sink_info *sink, int, void *self) {
            if (sink)
                static_cast<server *>(self)->add_device(audio_end::speaker, sink->name, sink->description,
                    !sink->active_port || sink->active_port->available != PA_PORT_AVAILABLE_NO, sink->volume,
                    sink->mute);
        },
        this));
    start(pa_context_get_source_info_list(
        context,
        [](pa_context *, const pa_source_info *source, int, void *self) {
            if (source && source->monitor_of_sink == PA_INVALID_INDEX)
                static_cast<server *>(self)->add_device(audio_end::microphone, source->name,
                    source->description,
                    !source->active_port || source->active_port->available != PA_PORT_AVAILABLE_NO,
                    source->volume, source->mute);
        },
        this));
    start(pa_context_get_card_info_list(
        context,
        [](pa_context *, const pa_card_info *card, int end, void *self) {
            if (card)
                static_cast<server *>(self)->add_card(*card);
            else if (end)
                static_cast<server *>(self)->tell(true);
        },
        this));
}

void audio_control::server::add_device(audio_end end, const char *id, const char *name, bool is_enabled,
    const pa_cvolume &channels, bool is_muted)
{
    audio_state &state = next[int(end)];
    const bool is_default = state.default_device == id;
    state.devices.append({id, name, is_enabled, is_default});
    if (!is_default)
        return;
    state.channels = channels;
    state.is_muted = is_muted;
    state.level = std::min(1.0, double(pa_cvolume_max(&channels)) / PA_VOLUME_NORM);
}

// A card whose profile in use leaves out a direction that another profile offers: the user switched it off.
void audio_control::server::add_card(const pa_card_info &card)
{
    bool has[2] = {}, uses[2] = {};
    for (uint32_t i = 0; i < card.n_profiles; ++i) {
        const pa_card_profile_info2 &profile = *card.profiles2[i];
        const bool is_active = card.active_profile2 && !strcmp(profile.name, card.active_profile2->name);
        has[0] |= profile.available && profile.n_sinks > 0;
        has[1] |= profile.available && profile.n_sources > 0;
        uses[0] |= is_active && profile.n_sinks > 0;
        uses[1] |= is_active && profile.n_sources > 0;
    }
    const char *name = pa_proplist_gets(card.proplist, PA_PROP_DEVICE_DESCRIPTION);
    for (int end = 0; end < 2; ++end)
        if (has[end] && !uses[end])
            next[end].devices.append({card.name, name ? name : card.name, false, false});
}

void audio_control::server::tell(bool is_connected)
{
    is_asking = false;
    if (is_connected && has_changed)
        return ask();
    for (audio_state &state : next)
        if (state.channels.channels == 0) // without a microphone the server offers what the speaker plays
            state.default_device.clear();
    const std::array<audio_state, 2> now = is_connected ? next : std::array<audio_state, 2>();
    QMetaObject::invokeMethod(
        owner, [this, now, is_connected, heard = levels_heard] { take(now, is_connected, heard); },
        Qt::QueuedConnection);
}

void audio_control::server::take(const std::array<audio_state, 2> &now, bool is_connected, int levels_heard)
{
    if (!is_connected || levels_heard == levels_sent)
        wanted[0] = wanted[1] = {};
    const std::array<audio_state, 2> before = std::exchange(state, now);
    const bool was_known = std::exchange(is_known, is_connected);
    if (!is_connected)
        call_after(5000, owner, [this] {
            disconnect();
            connect();
        });

    for (const audio_end end : {audio_end::speaker, audio_end::microphone}) {
        const audio_state &old = before[int(end)];
        const audio_state &current = now[int(end)];
        if (old.default_device != current.default_device)
            emit owner->default_changed(end);
        else if (old.level != current.level || old.is_muted != current.is_muted)
            emit owner->volume_changed(end, current.level, current.is_muted);

        QMap<QString, bool> changes;
        for (const audio_device &device : old.devices)
            changes[device.id] = false;
        for (const audio_device &device : current.devices)
            if (device.is_enabled)
                changes[device.id] = true;
        for (const audio_device &device : old.devices)
            if (device.is_enabled == changes.value(device.id))
                changes.remove(device.id);
        for (auto change = changes.cbegin(); was_known && change != changes.cend(); ++change)
            emit owner->device_changed(change.key(), change.value());
    }
}

audio_control::audio_control()
    : m_server(new server(this))
{
}

audio_control::~audio_control() = default;

bool audio_control::has_device(audio_end end) const
{
    return m_server->state[int(end)].channels.channels > 0;
}

double audio_control::level(audio_end end) const
{
    return m_server->wanted[int(end)].value_or(m_server->state[int(end)].level);
}

bool audio_control::is_muted(audio_end end) const
{
    return m_server->state[int(end)].is_muted;
}

QVector<audio_device> audio_control::devices(audio_end end) const
{
    return m_server->state[int(end)].devices;
}

bool audio_control::set_level(audio_end end, double level)
{
    const audio_state &state = m_server->state[int(end)];
    if (!has_device(end) || level < 0 || level > 1)
        return false;
    pa_cvolume channels = state.channels;
    const auto volume = pa_volume_t(std::lround(level * PA_VOLUME_NORM));
    if (!pa_cvolume_scale(&channels, volume) || pa_cvolume_max(&channels) != volume) // it was silent
        pa_cvolume_set(&channels, channels.channels, volume);

    const pulse_lock lock(m_server->loop);
    const QByteArray device = state.default_device.toUtf8();
    auto *set =
        end == audio_end::speaker ? pa_context_set_sink_volume_by_name : pa_context_set_source_volume_by_name;
    m_server->wanted[int(end)] = level;
    ++m_server->levels_sent;
    start(set(
        m_server->context, device, &channels,
        [](pa_context *, int, void *server) { static_cast<audio_control::server *>(server)->ask(); },
        m_server.get()));
    return true;
}

void audio_control::set_muted(audio_end end, bool muted)
{
    if (!has_device(end))
        return;
    const pulse_lock lock(m_server->loop);
    const QByteArray device = m_server->state[int(end)].default_device.toUtf8();
    auto *set =
        end == audio_end::speaker ? pa_context_set_sink_mute_by_name : pa_context_set_source_mute_by_name;
    start(set(m_server->context, device, muted, nullptr, nullptr));
}

#include "moc_audio.cpp" // apart from the others, which programs without sound need
