#include "contracts/microphone.h"
#include "kit/host.h"
#include "modules/product_pages/setting_panel.h"

namespace
{
// Records the microphone of the desktop for a moment, and plays it back.
class recorder_panel final : public setting_panel
{
public:
    explicit recorder_panel(panel_parts parts)
        : setting_panel(std::move(parts))
    {
        constexpr int text_record = 4290, text_stop = 4291;
        plain_box box = row().box;
        box.rows = {{.kind = plain_row::button,
                        .name = "bt_record",
                        .text = text_record,
                        .act = [this](product_kernel_i &) { record(); }},
            {.kind = plain_row::button,
                .name = "bt_record_stop",
                .text = text_stop,
                .act = [this](product_kernel_i &) { m_recorder.reset(); }}};
        face<plain_ctrl_funcs_i>()->set_box(box);
    }

    void refresh() override { }

private:
    void record()
    {
        constexpr int duration = 5000; // ms
        m_recorder = create_component<mic_recorder_i>(component::microphone_recorder);
        if (m_recorder && m_recorder->select_devices({}))
            m_recorder->record(duration, duration, 0, true);
    }

    component_ptr<mic_recorder_i> m_recorder;
};
} // namespace

std::unique_ptr<setting_panel> make_recorder_panel(panel_parts parts)
{
    return std::make_unique<recorder_panel>(std::move(parts));
}
