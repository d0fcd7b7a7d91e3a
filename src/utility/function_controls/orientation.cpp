#include "utility/function_controls/control_panel.h"
#include "utility/function_controls/value_control.h"

namespace
{
// For which hand a mouse is set.
class orientation_control final : public value_control
{
    using value_control::value_control;

    void build(control_panel &panel) override
    {
        panel.add_choices(m_value, {{"rb_l_hand", 702, 1}, {"rb_r_hand", 703, 0}});
    }
};
} // namespace

ctrl_funcs_c *make_orientation_control(const control_row &row)
{
    return new orientation_control(row);
}
