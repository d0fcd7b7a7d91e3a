#include "kit/sliders.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

#include <QLineEdit>

namespace
{
// How a held key repeats, and how fast the text cursor blinks, on the whole desktop.
class character_repeat_control final : public control_with<character_repeat_ctrl_funcs_i>
{
    using control_with::control_with;
    using listener = character_repeat_ctrl_funcs_listener_i;

    int get_repeat_delay() override { return m_delay; }
    int get_repeat_rate() override { return m_rate; }
    int get_blink_rate() override { return m_blink; }
    void set_repeat_delay(int position) override { m_delay.set(position); }
    void set_repeat_rate(int position) override { m_rate.set(position); }
    void set_blink_rate(int position) override { m_blink.set(position); }

    void build(control_panel &panel) override
    {
        add_slider(panel, "lb_repeat_delay", 653, "wg_delay_slider", 3, m_delay);
        add_slider(panel, "lb_repeat_rate", 654, "wg_rate_slider", 31, m_rate);
        add_slider(panel, "lb_blink_rate", 324, "wg_blink_slider", 11, m_blink);
        auto *invitation = make_widget<QLabel>("lb_test", 655, ":");
        invitation->setWordWrap(true);
        panel.add(invitation);
        panel.add(make_widget<QLineEdit>("lineEdit"));
    }

    void add_slider(
        control_panel &panel, const char *label, int text, const char *name, int maximum, setting<int> &shown)
    {
        QMap<int, QString> ticks;
        for (int position = 0; position <= maximum; ++position)
            ticks[position] = QString();
        slider_c *slider = make_slider(0, maximum, 1, ticks);
        slider->setObjectName(name);
        tie(slider, shown);
        panel.add(make_widget<QLabel>(label, text));
        panel.add(slider);
    }

    setting<int> m_delay{0, telling(&listener::on_repeat_delay_changed)};
    setting<int> m_rate{0, telling(&listener::on_repeat_rate_changed)};
    setting<int> m_blink{0, telling(&listener::on_blink_rate_changed)};
};
} // namespace

ctrl_funcs_c *make_character_repeat_control(const control_row &row)
{
    return new character_repeat_control(row);
}
