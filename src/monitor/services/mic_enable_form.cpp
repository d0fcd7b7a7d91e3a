#include "monitor/services/mic_enable_form.h"

#include "monitor/services/monitor_text.h"
#include "platform/desktop.h"

namespace
{
const struct {
    const char *title, *comment;
} messages[] = {
    {"Speaker Detection",
        "We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, "
        "please enable speaker in the sound settings."},
    {"Microphone Detection",
        "We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, "
        "please enable microphone in the sound settings."},
    {"Device Detection",
        "We detected %1's speaker and microphone are disabled, in order to use all of the headset "
        "features in PLEXA, please enable speaker and microphone in the sound settings."},
};
} // namespace

mic_enable_fm_c::mic_enable_fm_c(mic_monitor_i &endpoints, const QString &headset)
    : notice_form("mic_enable_fm_c")
    , m_endpoints(endpoints)
    , m_headset(headset)
    , m_open(add_button("btn_open", "OPEN"))
    , m_finish(add_button("btn_finish", "FINISH"))
{
    const bool speaker = endpoints.is_render_endpoint_disabled(headset);
    const auto &[title, comment] =
        messages[endpoints.is_capture_endpoint_disabled(headset) ? 1 + speaker : 0];
    set_texts(get_monitor_text(title), get_monitor_text(comment).arg(headset));
    connect(m_open, &QPushButton::clicked, [this] {
        if (!open_sound_devices())
            set_texts(windowTitle(),
                get_monitor_text("Your desktop has no program for the sound settings. You can install "
                                 "pavucontrol, for example."));
    });
    connect(m_finish, &QPushButton::clicked, this, &QDialog::reject);
    on_device_state_changed();
    open_notice();
}

void mic_enable_fm_c::on_device_state_changed()
{
    const bool is_off = m_endpoints.is_render_endpoint_disabled(m_headset)
        || m_endpoints.is_capture_endpoint_disabled(m_headset);
    m_open->setVisible(is_off);
    m_finish->setVisible(!is_off);
}
