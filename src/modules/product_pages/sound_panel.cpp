#include "modules/product_pages/setting_panel.h"
#include "products/mice/mouse_state.h"

namespace
{
// The sounds with which the computer answers a mouse or a keyboard.
class sound_panel final
    : public listening_panel<sound_feedback_ctrl_funcs_listener_i, sound_feedback_ex_ctrl_funcs_listener_i>
{
public:
    explicit sound_panel(panel_parts parts)
        : listening_panel(std::move(parts))
    {
        constexpr const char *items[] = {value::typing_sound, value::typing_sound, value::typing_sound,
            value::typing_sound, value::typing_sound, value::macro_sound, value::profile_sound,
            value::wake_up_sound, value::sleep_sound};
        QVector<int> lacking;
        for (int item = 0; item < int(std::size(items)); ++item)
            if (!state().find_value(items[item]))
                lacking += item;
        if (auto *keyboard = face<sound_feedback_ex_ctrl_funcs_i>())
            keyboard->set_hidden_items(lacking);

        quint8 offered = 0;
        for (const auto &[name, which] : mouse_sounds)
            offered |= state().find_value(name) ? which : 0;
        if (auto *mouse = face<mouse_sounds_i>())
            mouse->set_offered_sounds(offered);
    }

    void refresh() override
    {
        auto *sounds = face<sound_feedback_ctrl_funcs_i>();
        sounds->set_feedback_volume(get(value::sound_volume));
        sounds->set_dpi_feedback(get(value::dpi_sound));
        sounds->set_profile_feedback(get(value::profile_sound));
        sounds->set_sensitivity_feedback(get(value::sensitivity_sound));
        sounds->set_volume_feedback(get(value::volume_sound));
        sounds->set_macro_feedback(get(value::macro_sound));
        if (auto *keyboard = face<sound_feedback_ex_ctrl_funcs_i>()) {
            keyboard->set_typing_sound(get(value::typing_sound));
            keyboard->set_wake_up_sound(get(value::wake_up_sound));
            keyboard->set_sleep_sound(get(value::sleep_sound));
        }
    }

private:
    void on_feedback_volume_changed(int volume) override { set(value::sound_volume, volume); }
    void on_dpi_feedback_changed(bool on) override { set(value::dpi_sound, on); }
    void on_profile_feedback_changed(bool on) override { set(value::profile_sound, on); }
    void on_sensitivity_feedback_changed(bool on) override { set(value::sensitivity_sound, on); }
    void on_volume_feedback_changed(bool on) override { set(value::volume_sound, on); }
    void on_macro_feedback_changed(bool on) override { set(value::macro_sound, on); }
    void on_trophy_feedback_changed(bool) override { }
    void on_typing_sound(int sound) override { set(value::typing_sound, sound); }
    void on_wake_up_sound(bool on) override { set(value::wake_up_sound, on); }
    void on_sleep_sound(bool on) override { set(value::sleep_sound, on); }
};
} // namespace

std::unique_ptr<setting_panel> make_sound_panel(panel_parts parts)
{
    return std::make_unique<sound_panel>(std::move(parts));
}
