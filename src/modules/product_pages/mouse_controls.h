#pragma once

#include "contracts/dpi_switcher.h"
#include "modules/product_pages/product_controls.h"
#include "products/mice/mouse_state.h"

// The controls of a mouse. Most of them change a byte of its settings.
class mouse_controls final : public product_controls,
                             public dpi_switcher_ex_ctrl_funcs_listener_i,
                             public adv_sen_ctrl_funcs_listener_i
{
public:
    explicit mouse_controls(const mouse_model &model);

    int product_type() const override { return m_model.type; }
    bool has_profiles() const override { return !m_model.one_profile; }
    mouse_state &state() override { return m_state; }
    mouse_state &known() override { return m_known; }
    void refresh() override;
    void reset(ctrl_funcs_i *control) override;
    void on_news(quint32 command, const QByteArray &data) override;

    void *query_interface(const guid &id) override;
    void release() override { }

    void on_slot_enabled_changed(int slot, bool on) override
    {
        switch_stage(m_model.dpi.enabled_at, slot, on);
    }
    void on_slot_auto_changed(int slot, bool on) override
    {
        switch_stage(m_model.dpi.automatic_at, slot, on);
    }
    void on_xy_mode_changed(bool) override { }
    void on_slot_x_changed(int slot, int dpi) override;
    void on_slot_y_changed(int slot, int dpi) override;
    void on_active_slot_changed(int slot) override;
    void on_value_changed(int type, int value) override;
    void on_x_value_changed(int value) override { set_sensitivity(m_model.sensitivity.x, value); }
    void on_y_value_changed(int value) override { set_sensitivity(m_model.sensitivity.y, value); }
    void on_adv_enabled_changed(bool on) override;
    void on_dpi_feedback_changed(bool on) override { switch_sound(dpi_sound, on); }
    void on_profile_feedback_changed(bool on) override { switch_sound(profile_sound, on); }
    void on_sensitivity_feedback_changed(bool on) override { switch_sound(sensitivity_sound, on); }
    void on_volume_feedback_changed(bool on) override { switch_sound(volume_sound, on); }

private:
    void add_controls() override;
    void set_dpi_scale();
    void aim_calibration();
    int get(int at) { return quint8(m_state.m_settings[profile()][at]); }
    void set(int at, int value);
    void switch_stage(int at, int slot, bool on);
    void set_sensitivity(int axis, int value);
    void switch_sound(sound_switch which, bool on);

    const mouse_model &m_model;
    mouse_state m_state;
    mouse_state m_known;
};
