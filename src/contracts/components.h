#pragma once

// The numbers under which modules register their components (component_registry.h).
namespace component
{
enum id : int {
    text_table = 0x0118, // of the translator module

    // Function controls: one setting of a device each, with its panel.
    sensitivity_control = 0x0101,
    pointer_speed_control = 0x0201,
    vertical_scroll_control = 0x0301,
    horizontal_tilt_control = 0x0501,
    double_click_control = 0x0601,
    advanced_sensitivity_control = 0x0F01,
    polling_rate_control = 0x1001,
    device_reset_control = 0x1101,
    sound_feedback_control = 0x1201,
    character_repeat_control = 0x1401,
    caps_lock_control = 0x1F01,
    fn_key_control = 0x2001,
    preset_effect_control = 0x2F01,
    keyboard_sound_feedback_control = 0x3001,
    preset_effect_control_ex = 0x3201,
    angle_snapping_control = 0x3301,
    led_timeout_control = 0x3C01,
    dpi_switcher_control_ex = 0x3D01,
    key_assignment_control_ex = 0x4001,
    debounce_time_control = 0x4201,
    windows_settings_control = 0x4601,
    plain_control = 0x7001,

    // Likewise, but no product of the suite has them: only outside modules create these.
    screen_saver_control = 0x2201,
    led_control = 0x2401,
    orientation_control = 0x2801,
    led_feedback_control = 0x3101,
    debounce_control = 0x3401,
    zero_debounce_control = 0x3F01,
    debounce_time_control_ex = 0x4801,
    key_assignment_control = 0x2C01,

    // Dialogs and other widgets.
    frame_animation = 0x3E01,
    request = 0x1C01,
    website = 0x2501,
    mouse_button_warning = 0x2E01,
    wireless_pairing = 0x4301,
    custom_dpi = 0x2601,

    // Likewise, but only outside modules create these by number. The suite's windows use some of the classes.
    control_box = 0x2A01,
    slider = 0x0401,
    slider_ex = 0x2701,
    equaliser_slider = 0x3501,
    drop_down = 0x1A01,
    upward_drop_down = 0x3B01,
    search_menu = 0x0701,
    standard_menu = 0x1801,
    menu_button_item = 0x1901,
    image_button = 0x1D01,
    progress_bar = 0x3601,
    info_bubble = 0x0D01,
    info_bubble_left = 0x2B01, // its arrow is at the left
    info_panel = 0x1601,
    quick_info = 0x0E01,
    tool_tip = 0x1701,
    reset_to_default = 0x1E01,
    popup = 0x1B01,
    resizable_popup = 0x4401,
    warning_popup = 0x2D01,
    media_player_choice = 0x0C01,

    // Key assignment, macros, profiles, lighting.
    assign_hotkey = 0x0801,
    create_timer = 0x0A01,
    edit_timer = 0x0B01,
    macro_manager = 0x0901,
    macro_quick_recorder = 0x2901,
    profile_manager = 0x1301,
    image_editor = 0x1501,
    profile_color_indicator = 0x4101,
    color_picker_button = 0x3701,
    color_picker_button_ex = 0x3A01,
    color_picker_button_ex2 = 0x4701,
    mouse_effect_setting = 0x3801,
    keyboard_effect_setting = 0x3901,
    microphone_recorder = 0x4501,
};
}
