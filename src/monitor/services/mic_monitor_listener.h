#pragma once

#include "contracts/mic_monitor.h"
#include "platform/audio.h"
#include "platform/sound_loop.h"

#include <map>

// Leads the microphone of a headset to its speaker whenever the desktop has both. Level and mute are kept
// while it has not: the sound devices come some time after the headset.
class mic_monitor_listener_c final : public QObject, public mic_monitor_i
{
public:
    explicit mic_monitor_listener_c(const audio_control &audio);

    void *query_interface(const guid &id) override { return find_interface<mic_monitor_i>(this, id); }
    void release() override { delete this; }

    void add_device(const QString &name) override;
    void remove_device(const QString &name) override { m_headsets.erase(name); }
    void set_change_client(const QString &name, mic_monitor_change_client_i *client) override;
    int monitor_volume(const QString &name) override { return find(name) ? find(name)->percent : 0; }
    void set_monitor_volume(const QString &name, int percent) override;
    bool is_monitor_muted(const QString &name) override { return find(name) && find(name)->is_muted; }
    void set_monitor_muted(const QString &name, bool is_muted) override;
    bool is_render_endpoint_disabled(const QString &name) override;
    bool is_capture_endpoint_disabled(const QString &name) override;

private:
    struct headset {
        int percent = 0;
        bool is_muted = true;
        mic_monitor_change_client_i *client = nullptr;
        std::pair<QString, QString> ends; // of the loop
        std::unique_ptr<sound_loop> loop;

        sound_loop::level level() const { return {percent / 100.0, is_muted}; }
        void set(int new_percent, bool new_mute);
        void take(int new_percent, bool new_mute);
    };

    headset *find(const QString &name);
    QString find_endpoint(audio_end end, const QString &name, bool is_enabled) const; // its id
    void follow_endpoints();

    const audio_control &m_audio;
    std::map<QString, headset> m_headsets;
};
