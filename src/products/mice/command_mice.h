#pragma once

#include "products/mice/button_layout.h"

class mouse_state;

// Of the Melo 200 and the Vask Ror Avo: eight, and once more with Flip-Shift.
inline constexpr button_layout sixteen_buttons = {
    .count = 16, .size = 4, .function_at = 3, .macro = 7, .first_at = 1};

// What the light does when the mouse rests: an effect, or 255 for none, and the minutes until then.
void add_sleep_box(mouse_state &state, int effect_at, int time_at);

// Places in the settings records of the command mice, one record for each profile.

namespace command_setting
{
enum : int { stages_on = 1, stage = 2, dpi = 3, polling_rate = 13, effect = 14, speed = 15, brightness = 16 };
}

namespace melo_200_setting
{
using namespace command_setting;
enum : int {
    wheel_light = 18, // intensity, red, green, blue
    logo_light = 23,
    light_state = 27,
    automatic_stages = 29,
    lift_off = 31,
    angle_snapping = 32,
};
} // namespace melo_200_setting

namespace ror_avo_setting
{
using namespace command_setting;
enum : int {
    sleep_time = 17,
    sleep_effect = 18, // 255: none
    wheel_light = 20, // intensity, red, green, blue
    logo_light = 25,
    has_profile_color = 29,
    profile_color = 31, // brightness, red, green, blue
    light_state = 35,
    automatic_stages = 37,
    angle_snapping = 39,
    sensitivity = 40, // signed
    lift_off = 41,
};
} // namespace ror_avo_setting
