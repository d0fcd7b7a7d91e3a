#include "kit/sliders.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

namespace
{
// The events that a mouse answers with a sound, and how loud. Trophies and macros have no place on the
// panel of a mouse.
class sound_feedback_control final : public control_with<sound_feedback_ctrl_funcs_i>
{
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
    void set_trophy_feedback(bool on) override { m_trophy = on; }
    void set_macro_feedback(bool on) override { m_macro = on; }
    void set_feedback_volume(int volume) override { m_loudness.set(volume); }

    void build(control_panel &panel) override
    {
        panel.add_options({make_check_box("cb_dpi", 752, m_dpi), make_check_box("cb_vol", 212, m_volume),
            make_check_box("cb_profile", 209, m_profile), make_check_box("cb_sen", 210, m_sensitivity)});

        slider_c *loudness = make_slider(1, 100, 1);
        tie(loudness, m_loudness);
        QHBoxLayout *row = panel.add_row();
        row->addWidget(make_widget<QLabel>("lb_set_vol", 213));
        row->addWidget(make_picture("Volume_down_icon.png"));
        row->addWidget(loudness, 1);
        row->addWidget(make_picture("Volume_up_icon.png"));
    }

    setting<bool> m_dpi{true, telling(&listener::on_dpi_feedback_changed)};
    setting<bool> m_profile{true, telling(&listener::on_profile_feedback_changed)};
    setting<bool> m_sensitivity{true, telling(&listener::on_sensitivity_feedback_changed)};
    setting<bool> m_volume{true, telling(&listener::on_volume_feedback_changed)};
    bool m_trophy = true;
    bool m_macro = true;
    setting<int> m_loudness{2, telling(&listener::on_feedback_volume_changed)};
};
} // namespace

ctrl_funcs_c *make_sound_feedback_control(const control_row &row)
{
    return new sound_feedback_control(row);
}
