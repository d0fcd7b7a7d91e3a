#pragma once

#include "contracts/volume.h"
#include "foundation/listener.h"
#include "platform/audio.h"

// The volume of the desktop, for devices that show or change it.
class desktop_volume final : public QObject, public volume_control_i
{
public:
    desktop_volume(vol_change_client_i &client, const listener_list &listeners);

    void *query_interface(const guid &id) override { return find_interface<volume_control_i>(this, id); }
    void release() override { delete this; }
    int volume(vol_type_e type) override { return now(audio_end(type)).volume; }
    bool is_muted(vol_type_e type) override { return m_audio.is_muted(audio_end(type)); }
    void set_volume(vol_type_e type, int volume) override
    {
        m_audio.set_level(audio_end(type), volume / 100.0);
    }
    void set_muted(vol_type_e type, bool mute) override { m_audio.set_muted(audio_end(type), mute); }

    const audio_control &audio() const { return m_audio; }

private:
    struct state {
        int volume = 0;
        bool is_muted = false;
    };

    void on_change(audio_end end);
    state now(audio_end end) const;

    vol_change_client_i &m_client;
    audio_control m_audio;
    state m_known[2];
};
