#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

namespace
{
// A mouse that moves faster in one direction than in the other.
class advanced_sensitivity_control final : public control_with<adv_sen_ctrl_funcs_i>
{
    using control_with::control_with;
    using listener = adv_sen_ctrl_funcs_listener_i;

    int get_x_value() override { return m_x; }
    int get_y_value() override { return m_y; }
    bool is_adv_enabled() override { return m_enabled; }
    void set_x_value(int value) override { m_x.set(value); }
    void set_y_value(int value) override { m_y.set(value); }
    void set_adv_enabled(bool on) override { m_enabled.set(on); }

    void build(control_panel &panel) override
    {
        add_axis(panel, "X", m_x);
        add_axis(panel, "Y", m_y);
        panel.add(make_check_box("cb_sen_enable", 643, m_enabled));
    }

    void add_axis(control_panel &panel, const QString &axis, setting<int> &shown)
    {
        QMap<int, QString> captions;
        for (int value = -5; value <= 5; ++value)
            // One row of numbers is enough.
            captions[value] = axis == "X" ? QString::number(value) : QString();
        auto *value = new slider_spin(make_slider(-5, 5, 1, captions));
        value->slider()->setObjectName("wg_" + axis.toLower() + "_slider");
        value->spin_box()->setObjectName("sb_" + axis.toLower() + "_value");
        tie(value, shown);

        value->put_before(make_axis_name(axis));
        panel.add(value);
    }

    setting<int> m_x{0, telling(&listener::on_x_value_changed)};
    setting<int> m_y{0, telling(&listener::on_y_value_changed)};
    setting<bool> m_enabled{true, telling(&listener::on_adv_enabled_changed)};
};
} // namespace

ctrl_funcs_c *make_advanced_sensitivity_control(const control_row &row)
{
    return new advanced_sensitivity_control(row);
}
