#include "monitor/services/audio_driver_notices.h"

#include "foundation/log.h"

void audio_driver_notices::show_step(waves_driver_fm_c::step step)
{
    if (!m_driver_form || !m_driver_form->isVisible())
        m_driver_form = std::make_unique<waves_driver_fm_c>(m_program, step);
}

void audio_driver_notices::check_sound_devices(const QString &headset)
{
    write_log(QString("Checking %1 audio device's status.").arg(headset));
    if ((m_endpoints.is_render_endpoint_disabled(headset)
            || m_endpoints.is_capture_endpoint_disabled(headset))
        && (!m_device_form || !m_device_form->isVisible())) {
        m_device_form = std::make_unique<mic_enable_fm_c>(m_endpoints, headset);
        QObject::connect(&m_audio, &audio_control::device_changed, m_device_form.get(),
            &mic_enable_fm_c::on_device_state_changed);
    }
    write_log(QString("Check %1 audio device's status finish.").arg(headset));
}
