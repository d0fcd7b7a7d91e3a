#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

namespace
{
// What the FN key does. The numbers are those of the keyboard.
class fn_key_control final : public control_with<fn_ctrl_funcs_i>
{
    using control_with::control_with;

    int get_value() override { return m_function; }
    void set_value(int function) override { m_function.set(function); }

    void build(control_panel &panel) override
    {
        panel.add_linked(make_list("btn_drop_down", {{241, 672}, {231, 674}, {0, 194}}, m_function));
    }

    setting<int> m_function{223, [this](int) { tell(&fn_ctrl_funcs_listener_i::on_fn_key_changed); }};
};
} // namespace

ctrl_funcs_c *make_fn_key_control(const control_row &row)
{
    return new fn_key_control(row);
}
