#pragma once

#include "contracts/dpi_switcher.h"
#include "contracts/function_controls.h"
#include "foundation/listener.h"

#include <QStringList>

// Listens to every kind of control and writes down what it hears: "dpi 0", "value 11 3".
class listener_log : public listener_i,
                     public value_ctrl_funcs_listener_i,
                     public pointer_speed_ctrl_funcs_listener_i,
                     public v_scroll_ctrl_funcs_listener_i,
                     public adv_sen_ctrl_funcs_listener_i,
                     public reset_ctrl_funcs_listener_i,
                     public sound_feedback_ctrl_funcs_listener_i,
                     public character_repeat_ctrl_funcs_listener_i,
                     public caps_lock_ctrl_funcs_listener_i,
                     public fn_ctrl_funcs_listener_i,
                     public screen_saver_ctrl_funcs_listener_i,
                     public angle_snapping_ctrl_funcs_listener_i,
                     public debounce_time_ctrl_funcs_listener_i,
                     public sound_feedback_ex_ctrl_funcs_listener_i,
                     public led_fb_ctrl_funcs_listener_i,
                     public led_fb_ex_ctrl_funcs_listener_i,
                     public dpi_switcher_ex_ctrl_funcs_listener_i
{
public:
    const QStringList &heard() const { return m_heard; }
    QStringList take() { return std::exchange(m_heard, {}); }

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, value_ctrl_funcs_listener_i, pointer_speed_ctrl_funcs_listener_i,
            v_scroll_ctrl_funcs_listener_i, adv_sen_ctrl_funcs_listener_i, reset_ctrl_funcs_listener_i,
            sound_feedback_ctrl_funcs_listener_i, character_repeat_ctrl_funcs_listener_i,
            caps_lock_ctrl_funcs_listener_i, fn_ctrl_funcs_listener_i, screen_saver_ctrl_funcs_listener_i,
            angle_snapping_ctrl_funcs_listener_i, debounce_time_ctrl_funcs_listener_i,
            sound_feedback_ex_ctrl_funcs_listener_i, led_fb_ctrl_funcs_listener_i,
            led_fb_ex_ctrl_funcs_listener_i, dpi_switcher_ex_ctrl_funcs_listener_i>(this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { m_heard << "gone"; }

    void on_value_changed(int type, int value) override
    {
        m_heard << QString("value %1 %2").arg(type).arg(value);
    }
    void on_acceleration_changed(bool on) override { hear("acceleration", on); }
    void on_display_changed(bool on) override { hear("trails", on); }
    void on_scroll_page_changed(bool on) override { hear("page", on); }
    void on_x_value_changed(int value) override { hear("x", value); }
    void on_y_value_changed(int value) override { hear("y", value); }
    void on_adv_enabled_changed(bool on) override { hear("enabled", on); }
    void on_reset() override { m_heard << "reset"; }
    void on_dpi_feedback_changed(bool on) override { hear("dpi", on); }
    void on_profile_feedback_changed(bool on) override { hear("profile", on); }
    void on_sensitivity_feedback_changed(bool on) override { hear("sensitivity", on); }
    void on_volume_feedback_changed(bool on) override { hear("volume", on); }
    void on_trophy_feedback_changed(bool on) override { hear("trophy", on); }
    void on_macro_feedback_changed(bool on) override { hear("macro", on); }
    void on_feedback_volume_changed(int volume) override { hear("loudness", volume); }
    void on_repeat_delay_changed(int position) override { hear("delay", position); }
    void on_repeat_rate_changed(int position) override { hear("rate", position); }
    void on_blink_rate_changed(int position) override { hear("blink", position); }
    void on_caps_lock_function_changed() override { m_heard << "caps lock"; }
    void on_fn_key_changed() override { m_heard << "fn key"; }
    void on_function_changed(int function) override { hear("function", function); }
    void on_time_changed(int time) override { hear("time", time); }
    void on_snapping_changed(bool on) override { hear("snapping", on); }
    void on_angle_changed(int degrees) override { hear("angle", degrees); }
    void on_value_changed(quint8 value) override { hear("debounce", value); }
    void on_wake_up_sound(bool on) override { hear("wake up", on); }
    void on_sleep_sound(bool on) override { hear("sleep", on); }
    void on_typing_sound(int sound) override { hear("typing", sound); }
    void on_macro_feedback(bool on) override { hear("macro light", on); }
    void on_volume_indicator(bool on) override { hear("volume light", on); }
    void on_start_effect(quint8 effect) override { hear("start effect", effect); }
    void on_sleep_effect(quint8 effect) override { hear("sleep effect", effect); }
    void on_wake_up_effect(quint8 effect) override { hear("wake-up effect", effect); }
    void on_profile_change_effect(quint8 effect) override { hear("profile effect", effect); }
    void on_sleep_time(quint8 time) override { hear("sleep time", time); }
    void on_slot_enabled_changed(int slot, bool on) override { hear("level enabled", slot, on); }
    void on_slot_auto_changed(int slot, bool on) override { hear("level auto", slot, on); }
    void on_xy_mode_changed(bool on) override { hear("apart", on); }
    void on_slot_x_changed(int slot, int dpi) override { hear("level x", slot, dpi); }
    void on_slot_y_changed(int slot, int dpi) override { hear("level y", slot, dpi); }
    void on_active_slot_changed(int slot) override { hear("level", slot); }

private:
    void hear(const char *what, int which, int value)
    {
        m_heard << QString("%1 %2 %3").arg(what).arg(which).arg(value);
    }
    void hear(const char *what, int value) { m_heard << QString("%1 %2").arg(what).arg(value); }

    QStringList m_heard;
};
