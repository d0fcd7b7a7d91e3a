#pragma once

#include "products/base/product_state.h"

// The boxes that wireless products and mice share on their page of settings. A product names the values that
// it has; rows of the others are left out. A list of further rows follows the box's own.

constexpr int only_charging = -1; // as a percentage: that the battery charges is all that is known

struct battery_rows {
    std::function<int()> percent;
    std::function<bool()> is_charging = {};
    std::function<int()> minutes_left = {}; // see battery_table.h
    std::function<int()> signal = {}; // percent; only behind a receiver

    product_value warning_on = {};
    product_value warning_level = {};
    product_value icon_on = {};
};
void add_battery_box(product_state &state, const battery_rows &rows, const QVector<plain_row> &more = {});

struct standby_rows {
    product_value on = {};
    product_value time = {};
    plain_options times = {};
};
void add_standby_box(product_state &state, const standby_rows &rows, const QVector<plain_row> &more = {});
plain_options minute_options(std::initializer_list<int> minutes, int units_in_minute = 1);

void add_energy_box(product_state &state, const product_value &on, const QVector<plain_row> &more = {});

// Opens the pairing form, which sends CSC_BLUETOOTH_PAIR once the receiver is there. Also shown while the
// unit is away.
void add_pairing_box(product_state &state);

// The distance is 0 for very low, 1 for low. With steps the user can calibrate it, after which it is 2. A
// mouse that takes its distance at once also has 3 for medium and 4 for high.
void add_lift_off_box(
    product_state &state, const product_value &distance, std::optional<calibration_steps> steps = {});

// What the lights do after 1 to 30 minutes without use. Effect 255 hides the time.
void add_led_timeout_box(product_state &state, const product_value &effect, const product_value &time,
    const plain_options &effects);

namespace wireless_text
{
enum : int {
    battery = 4253,
    charge,
    shows_warning,
    shows_icon,
    after = 4252,
    standby_on = 4272,
    pair = 4009,
    pair_title = 885,

    battery_info = 4500,
    charging,
    time_left,
    about_hours,
    under_an_hour,
    signal,
    warning_level,
    standby,
    standby_info,
    energy_saving,
    energy_info,
    pair_info,
    lift_off,
    lift_off_info,
    distance,
    very_low,
    low,
    calibrated,
    move_the_mouse,
    calibration_failed,
    stay_on,
    turn_off,
    dim,
    with_sleep,
    with_shutdown,
    with_display,
    lights,
    slows,

    minutes = 5180,
    seconds,

    medium = 5461,
    only_charging = 5730,
    high = 4248,
};
}
