#pragma once

#include "contracts/ctrl_center_kernel.h"
#include "foundation/component_registry.h"
#include "foundation/form_base.h"
#include "products/base/product_light.h"

class led_editor;

// The list of effects with their settings beside the device with its LEDs. Every change goes into the profile
// on show at once; the brightness of the light that all devices share goes to the effect controller.
class lighting_form final : public QWidget,
                            public form_base_c,
                            private effect_setting_client_i,
                            public orva_effect_ctrl_listener_i
{
public:
    lighting_form(product_state &state, product_light &light);
    ~lighting_form() override;

    void refresh();

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, language_listener_i, orva_effect_ctrl_listener_i>(this, id);
    }
    void release() override { }
    void on_brightness_changed(int brightness) override; // of all devices

private:
    void on_effect_changed(int effect) override;
    void on_speed_changed(quint8 speed) override;
    void on_brightness_changed(quint8 brightness) override;
    void on_theme_changed(quint8 theme) override;
    void on_color_mode_changed(bool is_custom) override;
    void on_effect_shown() override { show_pieces(); }
    void on_effect_shown_done() override { }
    void on_settings_changed() override { }
    void on_byte_setting(quint8) override { }
    void on_block_setting(int, int) override { }

    QWidget *make_effect_column();
    void show_color_selection();
    bool has_colors_of_theme() const;
    void show_pieces();
    QMap<int, QColor> theme_colors() const;
    void store();

    product_state &m_state;
    product_light &m_light;
    light_setting m_setting;
    QMap<int, QMap<int, QColor>> m_own_colors; // by profile, while a theme has taken their place
    component_ptr<effect_setting_i> m_effects;
    led_editor *const m_leds;
};
