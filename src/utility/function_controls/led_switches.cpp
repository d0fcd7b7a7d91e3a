#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

namespace
{
// What the lights of a device tell: that a macro runs, and how loud the sound is.
class led_control final : public control_with<led_fb_ctrl_funcs_i>
{
    using control_with::control_with;
    using listener = led_fb_ctrl_funcs_listener_i;

    bool get_macro_feedback() override { return m_macro; }
    bool get_volume_indicator() override { return m_volume; }
    void set_macro_feedback(bool on) override { m_macro.set(on); }
    void set_volume_indicator(bool on) override { m_volume.set(on); }

    void build(control_panel &panel) override
    {
        panel.add(make_check_box("cb_macro", 685, m_macro));
        panel.add(make_check_box("cb_vol", 686, m_volume));
    }

    setting<bool> m_macro{false, telling(&listener::on_macro_feedback)};
    setting<bool> m_volume{false, telling(&listener::on_volume_indicator)};
};
} // namespace

ctrl_funcs_c *make_led_control(const control_row &row)
{
    return new led_control(row);
}
