#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

namespace
{
// What a keyboard shows when nobody uses it, and after how long.
class screen_saver_control final : public control_with<screen_saver_ctrl_funcs_i>
{
    using control_with::control_with;
    using listener = screen_saver_ctrl_funcs_listener_i;

    int get_function() override { return m_function; }
    int get_time() override { return m_time; }
    void set_function(int function) override { m_function.set(function); }
    void set_time(int time) override { m_time.set(time); }

    void build(control_panel &panel) override
    {
        constexpr int off = 745, dim_to = 278, image = 746, clock = 747;
        QVector<list_button::entry> functions = {{0, off}};
        for (int level = 1; level <= 5; ++level)
            functions.append({level, dim_to, QString(" %1%").arg(20 * level)});
        functions += {{6, image}, {7, clock}};

        add_timed_choice(panel.add_grid(), 0, make_widget<QLabel>("lb_choose", 748, ":"),
            make_list("btn_func", functions, m_function), m_time);
    }

    setting<int> m_function{0, telling(&listener::on_function_changed)};
    setting<int> m_time{15, telling(&listener::on_time_changed)};
};
} // namespace

ctrl_funcs_c *make_screen_saver_control(const control_row &row)
{
    return new screen_saver_control(row);
}
