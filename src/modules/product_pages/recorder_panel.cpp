#include "contracts/microphone.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "modules/product_pages/setting_panel.h"
#include "platform/audio.h"

#include <QTimer>

namespace
{
// Records the microphone of the headset for a moment, or else that of the desktop, and plays it back.
class recorder_panel final : public setting_panel
{
public:
    explicit recorder_panel(panel_parts parts)
        : setting_panel(std::move(parts))
    {
        constexpr int text_record = 4290, text_stop = 4291;
        plain_box box = row().box;
        box.rows = {{.kind = plain_row::reading,
                        .name = "recorder_stage",
                        .describe = [](int text) { return get_ui_text(text); }},
            {.kind = plain_row::button,
                .name = "bt_record",
                .text = text_record,
                .act = [this](product_kernel_i &) { record(); }},
            {.kind = plain_row::button,
                .name = "bt_record_stop",
                .text = text_stop,
                .act = [this](product_kernel_i &) { enter(idle); }}};
        face<plain_ctrl_funcs_i>()->set_box(box);
        m_stage_over.callOnTimeout(
            [this] { enter(m_stage == recording && m_recorder->play_recording() ? playing : idle); });
    }

    void refresh() override
    {
        if (!m_audio)
            m_audio = std::make_unique<audio_control>(); // needs a moment to know the sound devices
        face<plain_ctrl_funcs_i>()->set_value("recorder_stage", m_stage);
    }

private:
    enum stage { idle = 4800, recording, playing, failed }; // their texts
    static constexpr int duration = 5000; // ms

    void record()
    {
        QString headset = global_func_c::get_disp_name(state().type());
        headset.remove(" DOCK").remove(" DONGLE");
        m_recorder = create_component<mic_recorder_i>(component::microphone_recorder);
        const bool has_devices = m_recorder && m_audio->has_device(audio_end::microphone)
            && (m_recorder->select_devices(headset) || m_recorder->select_devices({}));
        enter(has_devices && m_recorder->record(duration, 0, 0, false) ? recording : failed);
    }

    void enter(stage next)
    {
        m_stage = next;
        if (next == recording || next == playing) {
            m_stage_over.start(duration);
        } else {
            m_stage_over.stop();
            m_recorder.reset();
        }
        refresh();
    }

    std::unique_ptr<audio_control> m_audio;
    component_ptr<mic_recorder_i> m_recorder;
    stage m_stage = idle;
    QTimer m_stage_over;
};
} // namespace

std::unique_ptr<setting_panel> make_recorder_panel(panel_parts parts)
{
    return std::make_unique<recorder_panel>(std::move(parts));
}
