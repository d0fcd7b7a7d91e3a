#pragma once

#include "contracts/common_data.h"
#include "contracts/components.h"
#include "contracts/dpi_switcher.h"
#include "contracts/function_controls.h"
#include "foundation/component_registry.h"
#include "foundation/listener.h"
#include "modules/product_pages/mouse_state.h"

#include <functional>

class product_kernel_i;

// The controls of a mouse and what each of them changes: a byte of the mouse's settings, something that the
// suite does for it, or a setting that all mice share.
class mouse_controls final : public listener_i,
                             public dpi_switcher_ex_ctrl_funcs_listener_i,
                             public value_ctrl_funcs_listener_i,
                             public adv_sen_ctrl_funcs_listener_i,
                             public sound_feedback_ctrl_funcs_listener_i,
                             public pointer_speed_ctrl_funcs_listener_i,
                             public v_scroll_ctrl_funcs_listener_i,
                             public reset_ctrl_funcs_listener_i
{
public:
    struct host {
        comp_creator_i *registry;
        product_kernel_i *product;
        common_data_mgr_i *common_data; // may be missing
        std::function<void()> reset_device;
    };

    mouse_controls(const mouse_model &model, mouse_state &state, host host);
    ~mouse_controls();

    QList<ctrl_funcs_i *> list() const;
    component::id id_of(ctrl_funcs_i *control) const;
    void refresh(); // the state has changed by other means
    void reset(ctrl_funcs_i *control); // to what the mouse has from the factory

    void *query_interface(const guid &id) override;
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { }

    void on_slot_enabled_changed(int slot, bool on) override { switch_stage(m_model.stages_at, slot, on); }
    void on_slot_auto_changed(int slot, bool on) override
    {
        switch_stage(m_model.automatic_stages_at, slot, on);
    }
    void on_xy_mode_changed(bool) override { }
    void on_slot_x_changed(int slot, int dpi) override;
    void on_slot_y_changed(int, int) override { } // such a mouse has one value for both directions
    void on_active_slot_changed(int slot) override;
    void on_value_changed(int type, int value) override;
    void on_x_value_changed(int value) override { set_sensitivity(m_model.sensitivity.x, value); }
    void on_y_value_changed(int value) override { set_sensitivity(m_model.sensitivity.y, value); }
    void on_adv_enabled_changed(bool on) override;
    void on_dpi_feedback_changed(bool on) override { switch_sound(dpi_sound, on); }
    void on_profile_feedback_changed(bool on) override { switch_sound(profile_sound, on); }
    void on_sensitivity_feedback_changed(bool on) override { switch_sound(sensitivity_sound, on); }
    void on_volume_feedback_changed(bool on) override { switch_sound(volume_sound, on); }
    void on_trophy_feedback_changed(bool) override { }
    void on_macro_feedback_changed(bool) override { }
    void on_feedback_volume_changed(int volume) override;
    void on_acceleration_changed(bool on) override;
    void on_display_changed(bool on) override;
    void on_scroll_page_changed(bool on) override;
    void on_reset() override { m_host.reset_device(); }

private:
    struct entry {
        component::id id;
        component_ptr<ctrl_funcs_i> control;
    };

    void add(component::id id);
    void set_dpi_scale();
    void aim_calibration();
    template <class Control> Control *face(component::id id) const;
    int profile() const { return m_model.one_profile ? 0 : m_state.m_profile.current; }
    int get(int at) const { return quint8(m_state.m_settings[profile()][at]); }
    void set(int at, int value);
    void switch_stage(int at, int slot, bool on);
    void set_sensitivity(int axis, int value);
    void switch_sound(sound_switch which, bool on);
    mouse_common_data_t *shared() const
    {
        return m_host.common_data ? m_host.common_data->mouse_common_data() : nullptr;
    }

    const mouse_model &m_model;
    mouse_state &m_state;
    const host m_host;
    std::vector<entry> m_entries;
};
