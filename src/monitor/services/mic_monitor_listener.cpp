#include "monitor/services/mic_monitor_listener.h"

mic_monitor_listener_c::mic_monitor_listener_c(const audio_control &audio)
    : m_audio(audio)
{
    connect(&audio, &audio_control::device_changed, this, &mic_monitor_listener_c::follow_endpoints);
    connect(&audio, &audio_control::default_changed, this, &mic_monitor_listener_c::follow_endpoints);
}

mic_monitor_listener_c::headset *mic_monitor_listener_c::find(const QString &name)
{
    const auto found = m_headsets.find(name);
    return found == m_headsets.end() ? nullptr : &found->second;
}

QString mic_monitor_listener_c::find_endpoint(audio_end end, const QString &name, bool is_enabled) const
{
    for (const audio_device &device : m_audio.devices(end))
        if (device.is_enabled == is_enabled && device.name.contains(name, Qt::CaseInsensitive))
            return device.id;
    return {};
}

bool mic_monitor_listener_c::is_render_endpoint_disabled(const QString &name)
{
    return !find_endpoint(audio_end::speaker, name, false).isEmpty();
}

bool mic_monitor_listener_c::is_capture_endpoint_disabled(const QString &name)
{
    return !find_endpoint(audio_end::microphone, name, false).isEmpty();
}

void mic_monitor_listener_c::add_device(const QString &name)
{
    m_headsets[name] = headset();
    follow_endpoints();
}

void mic_monitor_listener_c::follow_endpoints()
{
    for (auto &[name, one] : m_headsets) {
        const std::pair ends{
            find_endpoint(audio_end::microphone, name, true), find_endpoint(audio_end::speaker, name, true)};
        if (std::exchange(one.ends, ends) == ends)
            continue;
        one.loop.reset();
        if (ends.first.isEmpty() || ends.second.isEmpty())
            continue;
        one.loop = std::make_unique<sound_loop>(ends.first, ends.second, one.level());
        connect(one.loop.get(), &sound_loop::changed,
            [changed = &one](double gain, bool is_muted) { changed->take(qRound(100 * gain), is_muted); });
    }
}

void mic_monitor_listener_c::set_change_client(const QString &name, mic_monitor_change_client_i *client)
{
    if (headset *one = find(name))
        one->client = client;
}

void mic_monitor_listener_c::set_monitor_volume(const QString &name, int percent)
{
    if (headset *one = find(name))
        one->set(std::clamp(percent, 0, 100), one->is_muted);
}

void mic_monitor_listener_c::set_monitor_muted(const QString &name, bool is_muted)
{
    if (headset *one = find(name))
        one->set(one->percent, is_muted);
}

void mic_monitor_listener_c::headset::set(int new_percent, bool new_mute)
{
    take(new_percent, new_mute);
    if (loop)
        loop->set_level(level());
}

void mic_monitor_listener_c::headset::take(int new_percent, bool new_mute)
{
    if (std::exchange(percent, new_percent) != new_percent && client)
        client->on_mic_monitor_vol_change(percent);
    if (std::exchange(is_muted, new_mute) != new_mute && client)
        client->on_mic_monitor_vol_mute(is_muted);
}
