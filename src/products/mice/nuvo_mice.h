#pragma once

#include "products/mice/command_mouse_model.h"

// The rows of the Nuvo SEL and the Nuvo Air, and the places in their records.

namespace nuvo_sel_setting
{
constexpr int profiles = 3;
enum : int {
    stages_on = 6,
    stage,
    dpi,
    polling_rate = 20,
    effect,
    speed,
    brightness,
    color_selection,
    red = 26
};
constexpr int debounce = 3; // in the record of that name
} // namespace nuvo_sel_setting

namespace nuvo_air_setting
{
enum : int {
    stages_on,
    stage,
    dpi,
    polling_rate = 12,
    angle_snapping,
    effect,
    speed,
    brightness,
    sleep_time,
    sleep_effect, // 255: none
    intensity = 20, // which the mouse does not have
    red,
    automatic_stages = 24,
    light_state = 26,
};
}

// For all profiles.
namespace nuvo_air_advanced
{
enum : int { standby_on, standby_time, debounce, lift_off, icon_on, warning_on, size };
}

command_mouse_model nuvo_sel_model();
command_mouse_model nuvo_air_model();

void add_nuvo_sel_fields(mouse_records &records, profile_setting_t &profile, field_list &fields);
QByteArray nuvo_sel_selection(int profile); // the record that makes it the one in use
