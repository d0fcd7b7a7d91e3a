#include "kit/color_swatch.h"
#include "kit/list_button.h"
#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/lighting/preset_control.h"
#include "utility/lighting/preset_settings_panel.h"

#include <QSpinBox>

namespace
{
constexpr control_row row = {component::preset_effect_control_ex, control_type::preset_effect};

class preset_settings_control final
    : public preset_control<preset_effect_setting_ex_funcs_i, preset_settings_panel, row>
{
public:
    void show_effect(int effect) override
    {
        on_panel([=](auto &panel) { panel.show_effect(effect); });
    }
    void set_game_type(int type) override
    {
        on_panel([=](auto &panel) { panel.game->show_entry(type); });
    }
    void set_colors(QVector<preset_color_stop_t> stops) override
    {
        on_panel([&](auto &panel) { panel.show_colors(stops); });
    }
    void set_delay(int delay) override
    {
        on_panel([=](auto &panel) {
            const QSignalBlocker silence(panel.delay);
            panel.delay->setValue(delay);
        });
    }
    void set_brightness(int value) override
    {
        on_panel([=](auto &panel) { panel.brightness->set_value(value); });
    }
    void set_equalizer_mode(int mode) override
    {
        on_panel([=](auto &panel) {
            uncheck_all(&panel.equalizer_modes);
            if (mode)
                panel.equalizer_modes.button(mode == 1 ? 1 : 2)->setChecked(true);
        });
    }
    void set_apm(int strokes) override
    {
        on_panel([=](auto &panel) { panel.strokes->show_value(strokes); });
    }
    void set_speed(int speed) override
    {
        on_panel([=](auto &panel) { panel.speed->set_value(speed); });
    }
    void set_key_mode(int mode) override
    {
        on_panel([=](auto &panel) { panel.key_modes.button(mode != 1)->setChecked(true); });
    }
    void set_led_on(bool is_on) override
    {
        on_panel([=](auto &panel) { panel.led_switch->setChecked(is_on); });
    }
    void reset_palette_look() override
    {
        on_panel([](auto &panel) { panel.color->setChecked(false); });
    }
    void hide_color() override
    {
        on_panel([](auto &panel) { panel.hide_color(); });
    }
    void set_off_brightness_only() override
    {
        on_panel([](auto &panel) { panel.has_only_brightness_when_steady = true; });
    }
    void set_heatmap_key_choice(bool is_offered) override
    {
        on_panel([=](auto &panel) { panel.offers_key_modes = is_offered; });
    }

protected:
    preset_settings_panel *make_panel() override
    {
        using listener = preset_effect_setting_ex_funcs_listener_i;
        auto *panel = new preset_settings_panel;
        QObject::connect(panel->speed, &groove_slider::edited, telling(&listener::on_speed_changed));
        QObject::connect(
            panel->brightness, &groove_slider::edited, telling(&listener::on_brightness_changed));
        QObject::connect(panel->strokes, &slider_spin::edited, telling(&listener::on_apm_changed));
        QObject::connect(
            &panel->key_modes, &QButtonGroup::idClicked, telling(&listener::on_key_mode_changed));
        QObject::connect(
            panel->delay, qOverload<int>(&QSpinBox::valueChanged), telling(&listener::on_delay_changed));
        QObject::connect(panel->game, &list_button::chosen, telling(&listener::on_game_type_changed));
        QObject::connect(
            &panel->equalizer_modes, &QButtonGroup::idClicked, telling(&listener::on_equalizer_mode_changed));
        QObject::connect(panel->led_switch, &QAbstractButton::clicked, telling(&listener::on_led_changed));
        QObject::connect(panel->color, &QAbstractButton::clicked, [this, panel] { request_palette(*panel); });
        return panel;
    }

private:
    void request_palette(const preset_settings_panel &panel)
    {
        // The listener is known by the interface that has an identifier.
        void (preset_effect_setting_ex_funcs_listener_i::*const request)(int, int, int, int, int, int, int) =
            &preset_palette_listener_i::on_palette_requested;
        const QWidget *bar = panel.color->parentWidget();
        const QPoint corner = panel.mapToGlobal(panel.rect().bottomLeft());
        panel.color->setChecked(true);
        tell(request, panel.width(), bar->height(), bar->width(), 0, corner.x(), corner.y(), 1);
    }
};
} // namespace

interface_i *make_preset_settings_control()
{
    return make_component<preset_settings_control>();
}
