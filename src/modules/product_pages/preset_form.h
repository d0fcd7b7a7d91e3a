#pragma once

#include "contracts/function_controls.h"
#include "contracts/preset_effects.h"
#include "foundation/component_registry.h"
#include "foundation/form_base.h"
#include "products/base/preset_light.h"
#include "products/base/product_light.h"

class QCheckBox;
class color_choice;
class kb_layout_c;
class list_button;

// The presets of a keyboard beside the keyboard itself, and below it what the chosen one has to set. In the
// custom mode the same controls work on the selected keys: on their own light, or on one of their reactions.
class preset_form final : public QWidget,
                          public form_base_c,
                          public preset_effect_btn_setting_funcs_listener_i,
                          public preset_effect_setting_ex_funcs_listener_i
{
public:
    preset_form(product_state &state, preset_light &light);
    ~preset_form() override;

    void refresh();

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, language_listener_i, preset_effect_btn_setting_funcs_listener_i,
            preset_effect_setting_ex_funcs_listener_i>(this, id);
    }
    void release() override { }

private:
    using key_setting = fenk_custom_key_setting_t;

    void retranslate() override;
    void on_preset_effect_clicked(int effect) override;
    void on_brightness_changed(int brightness) override;
    void on_speed_changed(int speed) override;
    void on_equalizer_mode_changed(int mode) override;
    void on_apm_changed(int strokes) override { set(m_light.heat_rate, strokes); }
    void on_key_mode_changed(int mode) override { set(m_light.heats_all_keys, mode == 0); }
    void on_led_changed(bool is_on) override;
    void on_delay_changed(int) override { }
    void on_game_type_changed(int) override { }
    void on_palette_requested(int, int, int, int, int, int, int) override { }

    QWidget *make_keyboard_panel();
    QLayout *make_tools();
    void make_buttons();
    void show_keys(int effect);
    void show_tools(int effect, const key_setting &key);

    int get(const product_value &value) const { return value.get ? value.get(m_state.profile()) : 0; }
    void set(const product_value &value, int number);
    bool is_custom() const { return get(m_light.is_custom); }
    bool takes_colors(int effect) const;
    QVector<int> meant_keys() const;
    key_setting *setting_of(int key) const; // for the chosen trigger; null when the key has none
    void edit_keys(const std::function<void(key_setting &, int key)> &change);
    void color_keys(const QGradientStops &stops);

    product_state &m_state;
    preset_light &m_light;
    const light_traits m_picker_traits = {};
    int m_trigger = key_trigger::always;
    QVector<int> m_offered; // by the buttons

    component_ptr<ctrl_funcs_i> m_buttons;
    component_ptr<ctrl_funcs_i> m_settings;
    QWidget *const m_button_place = new QWidget;
    kb_layout_c *m_view = nullptr;
    QCheckBox *m_custom = nullptr;
    color_choice *m_color = nullptr;
    list_button *m_flow = nullptr;
    list_button *m_triggers = nullptr;
    list_button *m_zones = nullptr;
    list_button *m_durations = nullptr;
};
