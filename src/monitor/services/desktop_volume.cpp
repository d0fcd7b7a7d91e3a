#include "monitor/services/desktop_volume.h"

desktop_volume::desktop_volume(vol_change_client_i &client, const listener_list &listeners)
    : m_client(client)
{
    connect(&m_audio, &audio_control::volume_changed, this, &desktop_volume::on_change);
    connect(&m_audio, &audio_control::device_changed, this, [&listeners](const QString &id, bool is_enabled) {
        using listener = device_state_listener_i;
        listeners.notify(
            &listener::on_device_state_changed, id, is_enabled ? listener::active : listener::disabled);
    });
    connect(&m_audio, &audio_control::default_changed, this, [this](audio_end end) {
        m_known[int(end)] = now(end);
        m_client.on_vol_device_changed(vol_type_e(end));
    });
}

desktop_volume::state desktop_volume::now(audio_end end) const
{
    return {int(std::lround(100 * m_audio.level(end))), m_audio.is_muted(end)};
}

void desktop_volume::on_change(audio_end end)
{
    const state before = std::exchange(m_known[int(end)], now(end));
    auto &[volume, is_muted] = m_known[int(end)];
    is_muted |= before.is_muted && m_audio.level(end) == 0; // it is still silent
    if (is_muted != before.is_muted)
        m_client.on_vol_mute(vol_type_e(end), is_muted);
    const int heard_before = before.is_muted ? 0 : before.volume;
    if (!is_muted && volume != heard_before)
        m_client.on_vol_change(vol_type_e(end), volume, heard_before);
}
