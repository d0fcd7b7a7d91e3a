#include "foundation/ui_text.h"
#include "kit/requests.h"
#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

namespace
{
using listener = debounce_time_ctrl_funcs_listener_i;

// How long a mouse button ignores signals after a click.
class debounce_time_control final : public control_with<debounce_time_ctrl_funcs_i>
{
public:
    debounce_time_control(const control_row &row, int shortest)
        : control_with(row)
        , m_shortest(shortest)
    {
    }

private:
    void set_value(quint8 milliseconds) override { m_time.set(milliseconds); }

    void build(control_panel &panel) override
    {
        constexpr int longest = 10;
        QMap<int, QString> captions;
        for (int time = m_shortest; time <= longest; ++time)
            captions[time] = QString::number(time);
        auto *time = new slider_spin(make_slider(m_shortest, longest, 1, captions));
        tie(time, m_time);
        time->put_after(make_widget<QLabel>("lb_time_unit", 665));
        panel.add(time);
    }

    const int m_shortest;
    setting<int> m_time{0, telling(&listener::on_value_changed)};
};

// Whether a mouse passes clicks on without debouncing them at all. Switching it on needs a second yes.
class zero_debounce_control final : public control_with<debounce_time_ctrl_funcs_i>
{
public:
    zero_debounce_control(const control_row &row, bool is_check_box)
        : control_with(row)
        , m_is_check_box(is_check_box)
    {
    }

private:
    void set_value(quint8 on) override { m_on.set(on != 0); }

    void build(control_panel &panel) override
    {
        m_shown = &panel;
        if (!m_is_check_box) {
            panel.add_choices(m_on, {{"rb_off", 327, 0}, {"rb_on", 10, 1}});
            return;
        }
        auto *box = make_widget<QCheckBox>("cb_activate", 10);
        tie(box, m_on);
        panel.add(box);
    }

    void on_edited(int on)
    {
        if (on) {
            const QPointer<QWidget> asked_on = m_shown;
            const bool agreed = ask();
            if (!asked_on)
                return; // the page left while the question was open, perhaps with this control
            if (!agreed)
                return m_on.set(0);
        }
        tell(&listener::on_value_changed, quint8(on));
    }

    bool ask()
    {
        constexpr int notice = 370, zero_debounce = 843, warning = 849;
        const QString text = get_ui_text(warning);
        request_fm_c question;
        QObject::connect(m_shown, &QObject::destroyed, &question, &QDialog::reject);
        return question.request(
                   get_ui_text(notice), get_ui_text(notice), text, get_ui_text(zero_debounce), text, false)
            == 1;
    }

    const bool m_is_check_box;
    QPointer<QWidget> m_shown;
    setting<int> m_on{0, [this](int on) { on_edited(on); }};
};
} // namespace

ctrl_funcs_c *make_debounce_time_control(const control_row &row)
{
    return new debounce_time_control(row, 0);
}

ctrl_funcs_c *make_debounce_time_control_ex(const control_row &row)
{
    return new debounce_time_control(row, 2);
}

ctrl_funcs_c *make_debounce_control(const control_row &row)
{
    return new zero_debounce_control(row, true);
}

ctrl_funcs_c *make_zero_debounce_control(const control_row &row)
{
    return new zero_debounce_control(row, false);
}
