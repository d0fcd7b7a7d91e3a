#include "contracts/profile_records.h"
#include "kit/sliders.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

#include <QButtonGroup>
#include <QRadioButton>

namespace
{
void add_loudness(control_panel &panel, setting<int> &value)
{
    slider_c *loudness = make_slider(1, 100, 1);
    tie(loudness, value);
    QHBoxLayout *row = panel.add_row();
    row->addWidget(make_widget<QLabel>("lb_set_vol", 213));
    row->addWidget(make_picture("Volume_down_icon.png"));
    row->addWidget(loudness, 1);
    row->addWidget(make_picture("Volume_up_icon.png"));
}

// The events that a device answers with a sound, and how loud. Each panel shows those that its devices know.
class sound_feedback_control : public control_with<sound_feedback_ctrl_funcs_i>
{
public:
    using control_with::control_with;
    using listener = sound_feedback_ctrl_funcs_listener_i;

    bool get_dpi_feedback() override { return m_dpi; }
    bool get_profile_feedback() override { return m_profile; }
    bool get_sensitivity_feedback() override { return m_sensitivity; }
    bool get_volume_feedback() override { return m_volume; }
    bool get_trophy_feedback() override { return m_trophy; }
    bool get_macro_feedback() override { return m_macro; }
    int get_feedback_volume() override { return m_loudness; }
    void set_dpi_feedback(bool on) override { m_dpi.set(on); }
    void set_profile_feedback(bool on) override { m_profile.set(on); }
    void set_sensitivity_feedback(bool on) override { m_sensitivity.set(on); }
    void set_volume_feedback(bool on) override { m_volume.set(on); }
    void set_trophy_feedback(bool on) override { m_trophy.set(on); }
    void set_macro_feedback(bool on) override { m_macro.set(on); }
    void set_feedback_volume(int volume) override { m_loudness.set(volume); }

protected:
    setting<bool> m_dpi{true, telling(&listener::on_dpi_feedback_changed)};
    setting<bool> m_profile{true, telling(&listener::on_profile_feedback_changed)};
    setting<bool> m_sensitivity{true, telling(&listener::on_sensitivity_feedback_changed)};
    setting<bool> m_volume{true, telling(&listener::on_volume_feedback_changed)};
    setting<bool> m_trophy{true, telling(&listener::on_trophy_feedback_changed)};
    setting<bool> m_macro{true, telling(&listener::on_macro_feedback_changed)};
    setting<int> m_loudness{2, telling(&listener::on_feedback_volume_changed)};
};

class mouse_sound_control final : public control_with<mouse_sounds_i, sound_feedback_control>
{
    using control_with::control_with;

    void set_offered_sounds(quint8 switches) override { m_offered = switches; }

    void build(control_panel &panel) override
    {
        constexpr int in_first_column = 3;
        QCheckBox *trophy = make_check_box("cb_trophy", 0, m_trophy);
        trophy->hide(); // no mouse knows trophies yet
        QVector<QWidget *> boxes;
        const auto add = [&](sound_switch which, const char *name, int text, setting<bool> &sound) {
            if (m_offered & which)
                boxes += make_check_box(name, text, sound);
        };
        add(dpi_sound, "cb_dpi", 752, m_dpi);
        add(profile_sound, "cb_profile", 209, m_profile);
        add(sensitivity_sound, "cb_sen", 210, m_sensitivity);
        add(volume_sound, "cb_vol", 212, m_volume);
        panel.add_options(boxes + QVector<QWidget *>{trophy}, in_first_column);
        add_loudness(panel, m_loudness);
    }

    quint8 m_offered = dpi_sound | profile_sound | sensitivity_sound | volume_sound;
};

// A keyboard can also sound with every key, and when it falls asleep or wakes up.
class keyboard_sound_control final
    : public control_with<sound_feedback_ex_ctrl_funcs_i, sound_feedback_control>
{
    static constexpr int option_height = 24;
    using control_with::control_with;
    using ex_listener = sound_feedback_ex_ctrl_funcs_listener_i;

    bool get_wake_up_sound() override { return m_wake_up; }
    bool get_sleep_sound() override { return m_sleep; }
    int get_typing_sound() override { return m_typing; }
    void set_wake_up_sound(bool on) override { m_wake_up.set(on); }
    void set_sleep_sound(bool on) override { m_sleep.set(on); }
    void set_typing_sound(int sound) override { m_typing.set(sound); }
    void set_hidden_items(const QVector<int> &items) override
    {
        m_hidden = items;
        rebuild();
    }

    void build(control_panel &panel) override
    {
        constexpr int in_first_column = 5;
        QVector<QWidget *> options = make_typing_sounds(panel);
        options += {make_check_box("cb_macro", 320, m_macro), make_check_box("cb_profile", 209, m_profile),
            make_check_box("cb_wakeup", 321, m_wake_up), make_check_box("cb_sleep", 322, m_sleep)};
        QVector<QWidget *> shown;
        for (int item = 0; item < options.size(); ++item)
            if (m_hidden.contains(item))
                delete options[item];
            else
                shown.append(options[item]);
        panel.add_options(shown, in_first_column);
        panel.save_height(std::max(0, in_first_column - int(shown.size())) * option_height);
        add_loudness(panel, m_loudness);
    }

    QVector<QWidget *> make_typing_sounds(control_panel &panel)
    {
        QVector<QWidget *> buttons;
        auto *group = new QButtonGroup(&panel);
        for (const char *name :
            {"rb_no_typing", "rb_click_sound", "rb_typewriter_sound", "rb_beam_sound", "rb_sifi_sound"}) {
            const int sound = buttons.size();
            auto *button = make_widget<QRadioButton>(name, 315 + sound);
            button->setMinimumHeight(option_height);
            group->addButton(button, sound);
            buttons.append(button);
        }
        tie(group, m_typing);
        return buttons;
    }

    setting<bool> m_wake_up{false, telling(&ex_listener::on_wake_up_sound)};
    setting<bool> m_sleep{false, telling(&ex_listener::on_sleep_sound)};
    setting<int> m_typing{0, telling(&ex_listener::on_typing_sound)};
    QVector<int> m_hidden;
};
} // namespace

ctrl_funcs_c *make_sound_feedback_control(const control_row &row)
{
    return new mouse_sound_control(row);
}

ctrl_funcs_c *make_keyboard_sound_feedback_control(const control_row &row)
{
    return new keyboard_sound_control(row);
}
