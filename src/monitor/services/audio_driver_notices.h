#pragma once

#include "monitor/services/mic_enable_form.h"
#include "monitor/services/waves_driver_form.h"
#include "platform/audio.h"

// Keeps the pop-ups about the audio driver and the sound devices of a headset, one of each.
class audio_driver_notices final : public audio_driver_notice_i
{
public:
    audio_driver_notices(waves_driver_i &program, mic_monitor_i &endpoints, const audio_control &audio)
        : m_program(program)
        , m_endpoints(endpoints)
        , m_audio(audio)
    {
    }

    void *query_interface(const guid &id) override { return find_interface<audio_driver_notice_i>(this, id); }
    void release() override { delete this; }

    void show_install() override { show_step(waves_driver_fm_c::step::install); }
    void show_update() override { show_step(waves_driver_fm_c::step::uninstall); }
    void show_reboot() override { show_step(waves_driver_fm_c::step::reboot); }
    void check_sound_devices(const QString &headset) override;

private:
    void show_step(waves_driver_fm_c::step step);

    waves_driver_i &m_program;
    mic_monitor_i &m_endpoints;
    const audio_control &m_audio;
    std::unique_ptr<waves_driver_fm_c> m_driver_form; // hears the program's report even when it was closed
    std::unique_ptr<mic_enable_fm_c> m_device_form;
};
