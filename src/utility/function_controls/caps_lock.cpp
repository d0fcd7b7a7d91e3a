#include "utility/function_controls/caps_lock_button.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

namespace
{
class caps_lock_control final : public control_with<caps_lock_ctrl_funcs_i>
{
    using control_with::control_with;

    quint16 get_target_pid() override { return m_function.value().target; }
    int get_key_function() override { return m_function.value().code; }
    void set_key_function(int function, quint16 target_pid) override
    {
        m_function.set({function, target_pid});
    }

    void build(control_panel &panel) override
    {
        panel.add_linked(new caps_lock_button(product(), m_function));
    }

    setting<caps_lock_function> m_function{caps_lock_function(),
        [this](const auto &) { tell(&caps_lock_ctrl_funcs_listener_i::on_caps_lock_function_changed); }};
};
} // namespace

ctrl_funcs_c *make_caps_lock_control(const control_row &row)
{
    return new caps_lock_control(row);
}
