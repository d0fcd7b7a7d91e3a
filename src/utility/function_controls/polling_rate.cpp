#include "utility/function_controls/control_panel.h"
#include "utility/function_controls/value_control.h"

namespace
{
// How often a mouse reports: 125, 250, 500 or 1000 times a second, kept as 0 to 3.
class polling_rate_control final : public value_control
{
    using value_control::value_control;

    void build(control_panel &panel) override
    {
        panel.add_choices(m_value,
            {{"rb_125hz", 712, 0}, {"rb_250hz", 713, 1}, {"rb_500hz", 714, 2}, {"rb_1000hz", 715, 3}});
    }
};
} // namespace

ctrl_funcs_c *make_polling_rate_control(const control_row &row)
{
    return new polling_rate_control(row);
}
