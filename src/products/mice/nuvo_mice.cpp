#include "products/mice/nuvo_mice.h"

#include "contracts/effect_setting.h"
#include "foundation/product_types.h"
#include "products/base/battery_table.h"
#include "products/base/wireless_rows.h"
#include "products/mice/command_mice.h"
#include "products/mice/mouse_state.h"

namespace
{
using enum mouse_part;

const std::vector<command_mouse_model::button> &eight_buttons()
{
    static const std::vector<command_mouse_model::button> buttons = {{left, 0x0101}, {right, 0x0102},
        {middle, 0x0103}, {wheel_up, 0x0109}, {wheel_down, 0x010A}, {thumb_front, 0x0105},
        {thumb_rear, 0x0106}, {top_front, 0x0201}};
    return buttons;
}

// Neither has a sensitivity, or types a key other than as a hotkey.
bool has_function(quint16 code)
{
    constexpr quint16 sensitivity = 0x0400;
    return function_code::type_of(code) != sensitivity && function_code::type_of(code) != function_code::key
        && function_code::type_of(code) != function_code::gamepad;
}

constexpr int own_effects = simple_effects | effect_bits({page_effect::off, page_effect::color_wave});

void add_air_fields(
    mouse_records &records, QByteArray &advanced, profile_setting_t &profile, field_list &fields)
{
    fields.add(profile, {.key = "m_profile_setting", .sent = false}, common_device_state::is_valid);
    fields.add(records.m_buttons, {.key = "m_btn_settings", .part = "buttons"});
    fields.add(records.m_settings, {.key = "m_main_settings", .part = "settings"});
    fields.add(advanced, {.key = "m_advance_setting"});
    fields.add(records.m_custom_colors, {.key = "CustomColors", .part = "colors"});
    fields.add(records.m_unit_macros, {.key = "m_key_macro_data", .part = "macros"});
}

void add_air_boxes(mouse_state &state, QByteArray &advanced)
{
    using namespace nuvo_air_advanced;
    add_standby_box(state,
        {value_in(advanced, {.at = standby_on, .factory = 1}),
            value_in(advanced, {.at = standby_time, .factory = 5}), minute_options({1, 2, 5, 10, 15, 30})});
    add_sleep_box(state, nuvo_air_setting::sleep_effect, nuvo_air_setting::sleep_time);
    add_lift_off_box(state, value_in(advanced, {.at = lift_off, .factory = 1}));
    state.add_value(value::debounce, value_in(advanced, {.at = debounce, .factory = 10}));
    state.add_panels({component::debounce_time_control});
    add_pairing_box(state);
}

int air_minutes(int level, const QByteArray &settings, const QByteArray &)
{
    const QString group = brightness_group(quint8(settings[nuvo_air_setting::brightness]));
    return battery_minutes("NA_battery.ini", group, std::min(level / 10 + 1, 10));
}
} // namespace

command_mouse_model nuvo_air_model()
{
    using namespace nuvo_air_setting;
    return {
        .mouse = {.type = product::nuvo_air,
            .settings = {.size = 28},
            .buttons = {.size = 64},
            .color_size = 35,
            .button = {.count = 16,
                .size = 4,
                .function_at = 3,
                .macro = 7,
                .macros = macro_kind::mcu_units,
                .first_at = 0},
            .polling_rate_at = polling_rate,
            .angle_snapping_at = angle_snapping,
            .dpi = {.enabled_at = stages_on,
                .current_at = stage,
                .automatic_at = automatic_stages,
                .at = dpi,
                .width = 2,
                .highest = 26000},
            .light = {.leds = "A",
                .type = product::nuvo_air,
                .mode_at = effect,
                .own_modes = own_effects | effect_bits({page_effect::battery}),
                .speed_at = speed,
                .colors_at = intensity,
                .has_intensity = false,
                .brightness_at = brightness,
                .state_at = light_state,
                .stage_colors = {0xFF0000, 0x00FF00, 0x006464, 0x0000FF, 0xE320CA},
                .frame_size = 5},
            .items = {},
            .presets = {{intensity - 1, 255}, {intensity, 255}}},
        .receiver = product::nuvo_air_dongle,
        .add_fields = add_air_fields,
        .buttons = eight_buttons(),
        .has_function = has_function,
        .macro_buttons = 8,
        .wireless = {nuvo_air_advanced::size, nuvo_air_advanced::icon_on, nuvo_air_advanced::warning_on, 20},
        .tells_signal = false,
        .minutes_left = air_minutes,
        .battery_picture = "://image/battery/Vask_Pro_Air_Notification.png",
        .makes_sounds = false,
        .add_boxes = add_air_boxes,
    };
}

// Its two layers of buttons are two records, and its macros stand apart: see nuvo_sel_state.cpp.
command_mouse_model nuvo_sel_model()
{
    using namespace nuvo_sel_setting;
    return {
        .mouse = {.type = product::nuvo_sel,
            .settings = {.size = 64},
            .buttons = {.size = 64},
            .color_size = 35,
            .button = {.count = 8,
                .size = 4,
                .function_at = 3,
                .macro = 7,
                .macros = macro_kind::mcu_units,
                .first_at = 4},
            .polling_rate_at = polling_rate,
            .dpi = {.enabled_at = stages_on,
                .current_at = stage,
                .at = dpi,
                .width = 2,
                .offset = 1,
                .highest = 8000},
            .light = {.leds = "A",
                .type = product::nuvo_air,
                .mode_at = effect,
                .own_modes = own_effects,
                .speed_at = speed,
                .colors_at = red - 1,
                .has_intensity = false,
                .brightness_at = brightness,
                .selection_at = color_selection,
                .frame_size = 5},
            .items = {},
            .profiles = profiles},
        .add_fields = [](mouse_records &records, QByteArray &, profile_setting_t &profile,
                          field_list &fields) { add_nuvo_sel_fields(records, profile, fields); },
        .buttons = eight_buttons(),
        .has_function = has_function,
        .macro_buttons = 8,
        .macro_modes = {0x00, 0x10, 0x20},
    };
}
