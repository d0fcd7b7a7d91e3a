#pragma once

#include "modules/product_pages/product_controls.h"
#include "products/keyboards/keyboard_state.h"

// The controls of a keyboard.
class keyboard_controls final : public product_controls,
                                public caps_lock_ctrl_funcs_listener_i,
                                public fn_ctrl_funcs_listener_i,
                                public sound_feedback_ex_ctrl_funcs_listener_i
{
public:
    explicit keyboard_controls(const keyboard_model &model);

    int product_type() const override { return m_model.type; }
    keyboard_state &state() override { return m_state; }
    keyboard_state &known() override { return m_known; }
    void refresh() override;
    void reset(ctrl_funcs_i *control) override;
    void on_news(quint32 command, const QByteArray &data) override;

    void *query_interface(const guid &id) override;
    void release() override { }

    void on_caps_lock_function_changed() override;
    void on_fn_key_changed() override;
    void on_typing_sound(int sound) override { sounds().theme = quint8(sound); }
    void on_macro_feedback_changed(bool on) override { sounds().macros = on; }
    void on_profile_feedback_changed(bool on) override { sounds().profiles = on; }
    void on_wake_up_sound(bool on) override { sounds().wake_up = on; }
    void on_sleep_sound(bool on) override { sounds().sleep = on; }

private:
    void add_controls() override;
    void on_light_changed(const QByteArray &data);
    void on_macro_recorded(const QByteArray &data);
    QByteArray &special_keys() { return m_state.table(keyboard_item::caps_lock)[profile()]; }
    kb_sound_fb_data_t &sounds() { return m_state.m_sound_feedback[profile()]; }

    const keyboard_model &m_model;
    keyboard_state m_state;
    keyboard_state m_known;
};
