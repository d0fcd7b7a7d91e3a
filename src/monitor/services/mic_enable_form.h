#pragma once

#include "contracts/mic_monitor.h"
#include "monitor/services/notice_form.h"

// Sends the user to the sound settings, because the speaker or microphone of a headset is switched off there.
class mic_enable_fm_c final : public notice_form
{
public:
    mic_enable_fm_c(mic_monitor_i &endpoints, const QString &headset); // one of the two is disabled

    void on_device_state_changed(); // of any sound device

private:
    mic_monitor_i &m_endpoints;
    const QString m_headset;
    QPushButton *const m_open, *const m_finish;
};
