#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

namespace
{
constexpr int no_sleep = 255;

// What the lights of a device do when it falls asleep, and after how long; the control of the LED feedback
// also has effects for other occasions.
class led_effects_control final : public control_with<led_fb_ex_ctrl_funcs_i>
{
public:
    led_effects_control(const control_row &row, bool has_all)
        : control_with(row)
        , m_has_all(has_all)
    {
        if (has_all)
            m_sleep_effects = {{0, 400}, {1, 401}, {2, 402}};
    }

private:
    using listener = led_fb_ex_ctrl_funcs_listener_i;

    void set_timeout_list(const QVector<sleep_effect_entry_t> &effects) override
    {
        if (m_has_all)
            return;
        m_sleep_effects.clear();
        for (const sleep_effect_entry_t &effect : effects)
            m_sleep_effects.append({effect.id, 0, effect.text});
        rebuild();
    }
    void set_start_effect(quint8 effect) override { m_start.set(effect); }
    void set_wake_up_effect(quint8 effect) override { m_wake_up.set(effect); }
    void set_profile_change_effect(quint8 effect) override { m_profile_change.set(effect); }
    void set_sleep_time(quint8 time) override { m_time.set(time); }
    void set_sleep_effect(quint8 effect) override
    {
        m_sleep.set(effect);
        show_time();
    }

    void build(control_panel &panel) override
    {
        QGridLayout *grid = panel.add_grid();
        m_time_widgets.clear();
        const auto widgets = add_timed_choice(grid, 2, make_widget<QLabel>("lb_sleep_effect", 395, ":"),
            make_list("btn_sleep", m_sleep_effects, m_sleep), m_time);
        for (QWidget *widget : widgets)
            m_time_widgets.append(widget);
        show_time();
        if (!m_has_all)
            return;

        auto *time = panel.findChild<list_button *>("btn_time");
        m_time.show_on(time, [time](int value) {
            time->show_entry(value);
            if (time->text().isEmpty()) // it is not among those that are offered
                time->setText(QString::number(value));
        });
        const QVector<list_button::entry> signs = {{0, 400}, {1, 405}, {2, 403}, {3, 404}};
        const auto add = [grid](int row, const char *name, int caption, auto *button) {
            grid->addWidget(make_widget<QLabel>(name, caption, ":"), row, 0);
            grid->addWidget(button, row + 1, 0);
        };
        add(0, "lb_start_effect", 394,
            make_list("btn_start_effect", {{0, 400}, {1, 401}, {2, 402}, {4, 403}}, m_start));
        add(4, "lb_wake_up_effect", 396, make_list("btn_wake_up", signs, m_wake_up));
        add(6, "lb_profile_change_effect", 397, make_list("btn_profile_change", signs, m_profile_change));
    }

    void show_time()
    {
        for (const QPointer<QWidget> &widget : m_time_widgets)
            if (widget)
                widget->setVisible(m_sleep != no_sleep);
    }

    void on_sleep_edited(int effect)
    {
        show_time();
        tell(&listener::on_sleep_effect, quint8(effect));
    }

    const bool m_has_all; // then the page hears an effect that is chosen again: the device can show it again
    QVector<list_button::entry> m_sleep_effects;
    QVector<QPointer<QWidget>> m_time_widgets;
    setting<int> m_start{0, telling(&listener::on_start_effect), true};
    setting<int> m_sleep{0, [this](int effect) { on_sleep_edited(effect); }, m_has_all};
    setting<int> m_wake_up{0, telling(&listener::on_wake_up_effect), true};
    setting<int> m_profile_change{0, telling(&listener::on_profile_change_effect), true};
    setting<int> m_time{0, telling(&listener::on_sleep_time), m_has_all};
};
} // namespace

ctrl_funcs_c *make_led_timeout_control(const control_row &row)
{
    return new led_effects_control(row, false);
}

ctrl_funcs_c *make_led_feedback_control(const control_row &row)
{
    return new led_effects_control(row, true);
}
