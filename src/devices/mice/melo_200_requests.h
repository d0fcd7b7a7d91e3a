#pragma once

#include "foundation/bytes.h"

// What the Melo 200 can be asked and told. A request begins with its command and sub-command.
namespace melo_200
{
enum request_code : int {
    write_stage = 0x1200, // the DPI of one stage
    read_stage,
    write_enabled_stages,
    read_enabled_stages,
    write_current_stage,
    read_current_stage,
    set_sensor_dpi = 0x1302, // at once, but only until leave_sensor_dpi
    leave_sensor_dpi,
    write_sensor = 0x1401, // lift-off distance and angle snapping
    read_sensor,
    write_button = 0x1500, // its function, and the second one under Flip-Shift
    read_button,
    write_debounce = 0x1504,
    read_debounce,
    write_profile = 0x1600,
    read_profile,
    write_profile_count,
    read_profile_count,
    write_flip_shift = 0x1800,
    read_flip_shift_lock,
    read_macro = 0x2101,
    write_macro = 0x2180,
    show_colors = 0x3300, // one frame
    write_colors = 0x3302,
    write_wave_start, // the seven colours of the wave come in two steps
    write_wave_end,
    write_effect,
    read_effect = 0x3385,
    read_suite_block = 0x3401,
    write_suite_block = 0x3480,
    read_battery = 0x4000,
    read_charging = 0x4201,
    reset_mouse = 0x5000,
    write_polling_rate = 0x5100,
    read_polling_rate,
    read_mouse_version = 0x5200, // these two are for the receiver
    read_link = 0x5300,
    write_standby = 0x5400,
    read_standby,
    write_saving = 0x5500, // energy saving
    read_saving,
    switch_saving,
    read_saving_switch,
    write_sleep_time = 0x7400, // until the radio sleeps
    read_sleep_time,
    switch_sleep,
    read_sleep_switch,
};
enum suite_block { own_settings, check_code };

template <class... Values> QByteArray make_request(request_code code, Values... values)
{
    return to_bytes({code >> 8, code & 0xFF, int(values)...});
}
} // namespace melo_200
