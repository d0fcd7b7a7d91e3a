#include "utility/function_controls/control_table.h"

#include "utility/function_controls/control.h"
#include "utility/function_controls/control_box.h"
#include "utility/function_controls/custom_dpi.h"
#include "utility/function_controls/microphone_recorder.h"
#include "utility/function_controls/pairing.h"

// Each in the file of its name.
using maker = ctrl_funcs_c *(const control_row &);
maker make_advanced_sensitivity_control;
maker make_angle_snapping_control;
maker make_caps_lock_control;
maker make_character_repeat_control;
maker make_debounce_control;
maker make_debounce_time_control; // debounce.cpp
maker make_debounce_time_control_ex; // debounce.cpp
maker make_device_reset_control;
maker make_dpi_switcher_control;
maker make_double_click_control;
maker make_fn_key_control;
maker make_keyboard_sound_feedback_control; // sound_feedback.cpp
maker make_led_control; // led_switches.cpp
maker make_led_feedback_control; // led_effects.cpp
maker make_led_timeout_control; // led_effects.cpp
maker make_orientation_control;
maker make_plain_control;
maker make_pointer_speed_control;
maker make_polling_rate_control;
maker make_screen_saver_control;
maker make_slider_control; // value_control.cpp
maker make_sound_feedback_control;
maker make_sound_settings_control;
maker make_vertical_scroll_control;
maker make_zero_debounce_control; // debounce.cpp

// clang-format off
static constexpr control_row controls[] = {
    {component::sensitivity_control, control_type::sensitivity, "sen_ctrl_funcs_fm_c",
        749, 750, "sensitivity_options.png", 100, make_slider_control},
    {component::horizontal_tilt_control, control_type::horizontal_tilt, "h_tilt_fm_c",
        675, 676, "h_scroll_speed.png", 100, make_slider_control},
    {component::pointer_speed_control, control_type::pointer_speed, "pointer_speed_fm_c",
        708, 709, "pointer_speed.png", 150, make_pointer_speed_control, true},
    {component::vertical_scroll_control, control_type::vertical_scroll, "v_scroll_fm_c",
        754, 755, "v_scroll_speed.png", 126, make_vertical_scroll_control, true},
    {component::double_click_control, control_type::double_click, "db_click_ctrl_funcs_fm_c",
        663, 664, "db_click_speed.png", 120, make_double_click_control, true},
    {component::dpi_switcher_control_ex, control_type::dpi_switcher, "dpi_fm_c",
        205, 206, "dpi_switcher.png", 346, make_dpi_switcher_control, false, true},
    {component::advanced_sensitivity_control, control_type::advanced_sensitivity, "adv_sen_ctrl_funcs_fm_c",
        642, 391, "sensitivity_options.png", 158, make_advanced_sensitivity_control},
    {component::polling_rate_control, control_type::polling_rate, "polling_rate_ctrl_funcs_fm_c",
        710, 711, "Polling-Rate-Icon.png", 100, make_polling_rate_control, true},
    {component::device_reset_control, control_type::device_reset, "reset_ctrl_funcs_fm_c",
        738, 739, "Driver-reset-Icon.png", 100, make_device_reset_control, true},
    {component::sound_feedback_control, control_type::sound_feedback, "sound_feedback_ctrl_funcs_fm_c",
        208, 323, "Sound-feedback-Icon.png", 176, make_sound_feedback_control},
    {component::character_repeat_control, control_type::character_repeat, "character_repeat_ctrl_funcs_fm_c",
        447, 448, "Charakter-repeat-Icon.png", 280, make_character_repeat_control},
    {component::caps_lock_control, control_type::caps_lock, "caps_lock_ctrl_funcs_fm_c",
        648, 649, "Configure-caps-lock-key-Icon.png", 100, make_caps_lock_control},
    {component::fn_key_control, control_type::fn_key, "fn_key_ctrl_funcs_fm_c",
        672, 673, "Configure-FN-key-Icon.png", 100, make_fn_key_control},
    {component::screen_saver_control, control_type::screen_saver, "screen_saver_ctrl_funcs_fm_c",
        743, 744, "Dimmer-Timeout-Screensaver-Icon.png", 106, make_screen_saver_control},
    {component::led_control, control_type::led_feedback, "led_fb_ctrl_funcs_fm_c",
        399, 512, "LED-feedback-Icon.png", 114, make_led_control},
    {component::orientation_control, control_type::orientation, "orientation_ctrl_funcs_fm_c",
        704, 705, "Orientation_Icon.png", 100, make_orientation_control},
    {component::keyboard_sound_feedback_control, control_type::sound_feedback, "kb_sound_feedback_ctrl_funcs_fm_c",
        208, 323, "Sound-feedback-Icon.png", 224, make_keyboard_sound_feedback_control},
    {component::led_feedback_control, control_type::led_feedback, "led_feedback_ctrl_funcs_fm_c",
        399, 512, "LED-feedback-Icon.png", 286, make_led_feedback_control},
    {component::angle_snapping_control, control_type::angle_snapping, "angle_snpping_funcs_fm_c", // others look for it so spelt
        328, 329, "Angle-Snapping_Icon.png", 100, make_angle_snapping_control},
    {component::debounce_control, control_type::debounce, "debounce_funcs_fm_c",
        843, 844, "Debounce-Time_Icon.png", 100, make_debounce_control},
    {component::led_timeout_control, control_type::led_feedback, "led_timeout_ctrl_funcs_fm_c",
        828, 829, "LED-Time-out_Icon.png", 120, make_led_timeout_control},
    {component::zero_debounce_control, control_type::debounce, "zero_debounce_ctrl_funcs_fm_c",
        843, 844, "Debounce-Time_Icon.png", 100, make_zero_debounce_control},
    {component::debounce_time_control, control_type::debounce, "debounce_time_funcs_fm_c",
        666, 667, "Debounce-Time_Icon.png", 120, make_debounce_time_control},
    {component::windows_settings_control, control_type::sound_settings, "windows_settings_funcs_fm_c",
        926, 927, "Windows_Icon.png", 100, make_sound_settings_control, true},
    {component::debounce_time_control_ex, control_type::debounce, "debounce_time_funcs_fm_ex_c",
        666, 667, "Debounce-Time_Icon.png", 120, make_debounce_time_control_ex},
    {component::plain_control, control_type::plain, "plain_ctrl_funcs_fm_c",
        0, 0, "sensitivity_options.png", 100, make_plain_control},
};
// clang-format on

// The registry wants a function without arguments for each component: one for each row.
template <size_t... row> static constexpr auto make_components(std::index_sequence<row...>)
{
    return std::array{component_row{component::control_box, make_component<ctrl_funcs_box_fm_c>},
        component_row{component::custom_dpi, make_component<custom_dpi_fm_c>},
        component_row{component::wireless_pairing, make_component<pair_fm_c>},
        component_row{component::microphone_recorder, make_component<mic_recorder_c>},
        component_row{controls[row].id, []() -> interface_i * {
                          return static_cast<ctrl_funcs_i *>(controls[row].make(controls[row]));
                      }}...};
}

std::span<const component_row> function_control_components()
{
    static constexpr auto components = make_components(std::make_index_sequence<std::size(controls)>());
    return components;
}
