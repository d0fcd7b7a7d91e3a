#include "contracts/dpi_switcher.h"
#include "modules/product_pages/setting_panel.h"
#include "products/mice/dpi_stages.h"

namespace
{
class dpi_panel final : public listening_panel<dpi_switcher_ex_ctrl_funcs_listener_i>
{
public:
    explicit dpi_panel(panel_parts parts)
        : listening_panel(std::move(parts))
    {
        const dpi_layout &dpi = m_stages.layout();
        const int lowest = std::max(100, dpi.least());
        const int bend = dpi.highest / 4 / 100 * 100;
        m_switcher.set_range(dpi.highest, lowest, dpi.spacing());
        m_switcher.set_xy_option_visible(dpi.y_at != dpi.nowhere);
        if (auto *options = face<dpi_switcher_options_i>()) {
            options->set_auto_option_visible(dpi.automatic_at != dpi.nowhere);
            options->set_switches_visible(dpi.enabled_at != dpi.nowhere);
        }
        // Low values matter most: half of the scale belongs to the lower quarter.
        m_switcher.set_scale({lowest, bend, dpi.highest},
            {QString::number(lowest), QString::number(bend), QString::number(dpi.highest)}, {0, 50, 100});
    }

    void refresh() override
    {
        std::array<dpi_stage, dpi_stage_count> stages;
        for (int number = 0; number < dpi_stage_count; ++number) {
            stages[number] = m_stages.stage(profile(), number);
            if (stages[number].x != stages[number].y) // first, or else the control evens them out
                m_switcher.set_xy_mode(true);
        }
        for (int number = 0; number < dpi_stage_count; ++number) {
            m_switcher.set_slot_enabled(number, stages[number].is_on);
            m_switcher.set_slot_auto(number, stages[number].is_automatic);
            m_switcher.set_slot_x(number, stages[number].x);
            m_switcher.set_slot_y(number, stages[number].y);
        }
        m_switcher.set_active_slot(m_stages.current(profile()));
        aim_calibration();
    }

    void reset() override
    {
        m_switcher.set_xy_mode(false);
        m_stages.reset(profile());
        refresh();
    }

private:
    void on_slot_enabled_changed(int slot, bool on) override { m_stages.set_on(profile(), slot, on); }
    void on_slot_auto_changed(int slot, bool on) override { m_stages.set_automatic(profile(), slot, on); }
    void on_xy_mode_changed(bool) override { }
    void on_slot_y_changed(int slot, int dpi) override { m_stages.set_y(profile(), slot, dpi); }

    void on_slot_x_changed(int slot, int dpi) override
    {
        m_stages.set_x(profile(), slot, dpi);
        aim_calibration();
    }

    void on_active_slot_changed(int slot) override
    {
        m_stages.set_current(profile(), slot);
        aim_calibration();
    }

    // A calibration starts from the stage in use, and sets it.
    void aim_calibration()
    {
        const int number = m_stages.current(profile());
        const int dpi = m_stages.stage(profile(), number).x;
        m_switcher.set_calibration_slot(number, dpi, dpi);
    }

    int profile() const { return state().profile(); }

    dpi_stages &m_stages = *state().ability<dpi_stages>();
    dpi_switcher_ex_ctrl_funcs_i &m_switcher = *face<dpi_switcher_ex_ctrl_funcs_i>();
};
} // namespace

std::unique_ptr<setting_panel> make_dpi_panel(panel_parts parts)
{
    return std::make_unique<dpi_panel>(std::move(parts));
}
