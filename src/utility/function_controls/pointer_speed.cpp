#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control_panel.h"
#include "utility/function_controls/value_control.h"

namespace
{
class pointer_speed_control final : public control_with<pointer_speed_ctrl_funcs_i, value_control>
{
    using control_with::control_with;
    using listener = pointer_speed_ctrl_funcs_listener_i;

    // Profiles keep the speed in one byte: 251 stands for -5.
    void set_value(int value) override { m_value.set(value >= 240 ? value - 256 : value); }

    bool get_acceleration() override { return m_acceleration; }
    bool get_display() override { return m_trails; }
    void set_acceleration(bool on) override { m_acceleration.set(on); }
    void set_display(bool on) override { m_trails.set(on); }

    void build(control_panel &panel) override
    {
        panel.add(make_slider());
        panel.add(make_check_box("cb_acceleration", 706, m_acceleration));
        panel.add(make_check_box("cb_display", 707, m_trails));
    }

    setting<bool> m_acceleration{false, telling(&listener::on_acceleration_changed)};
    setting<bool> m_trails{false, telling(&listener::on_display_changed)};
};
} // namespace

ctrl_funcs_c *make_pointer_speed_control(const control_row &row)
{
    return new pointer_speed_control(row);
}
