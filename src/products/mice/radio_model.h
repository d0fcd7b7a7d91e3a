#pragma once

#include "products/base/report_block.h"
#include "products/mice/button_layout.h"
#include "products/mice/dpi_layout.h"

#include <QString>

// Places in the records of the mice that are reached through the radio library.
namespace radio_setting // one for each profile; the DPI stages stand in the model
{
enum place {
    angle_snapping = 27,
    polling_rate = 29,
    effect = 30,
    speed = 31,
    brightness = 32,
    sleep_time = 33,
    sleep_effect = 34,
    leds = 36, // each: a byte, alpha, red, green, blue. The profile's colour follows in the same form
};
constexpr int led_size = 5;
constexpr int led_at(int led)
{
    return leds + led * led_size;
}
} // namespace radio_setting

namespace radio_extra // one for each profile, which only the computer keeps
{
enum place { common_light = 0, automatic_dpi = 1 };
}

namespace radio_wireless
{
enum place { power_saving = 8, warns = 10, shows_icon = 13 };
}

constexpr int radio_debounce_at = 3;
constexpr int radio_lift_off_at = 2;
constexpr char radio_lift_off_calibrated = 2;

struct radio_model {
    int mouse; // the product type on the cable
    int receiver;
    const char *log_name;
    const char *library_log_name; // in front of the library's own lines
    const char *default_profile; // the file from which the library resets the mouse
    const char *battery_table;
    const char *battery_picture;

    report_block settings;
    report_block buttons;
    report_block debounce;
    button_layout button; // the second half is reached with Flip-Shift
    dpi_layout dpi;

    int leds;
    const char *led_places; // as the lighting page draws them; see lay_out_leds
    int light_type; // by which effects know the mouse
    int frame_gap; // ms at least from the end of a frame to the next
    int own_effects; // a bit for each effect that the mouse runs by itself

    // The settings file has the last word, not the mouse. A marker in both tells whether they agree.
    bool is_kept_on_computer = false;
    bool has_dock = false;
    bool is_told_lift_off = false; // otherwise only a calibration changes it

    int profile_color_at() const { return radio_setting::led_at(leds); }
    bool runs_itself(int effect) const { return effect < 32 && own_effects >> effect & 1; }
};

const radio_model *find_radio_model(int product_type); // of mouse or receiver; null for other products
QString radio_library_path(int product_type);
