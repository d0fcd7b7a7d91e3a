#pragma once

#include "products/base/report_block.h"
#include "products/mice/button_layout.h"
#include "products/mice/dpi_layout.h"
#include "products/mice/light_layout.h"

#include <array>

// What such a mouse keeps beside the settings that every device has.
enum class mouse_item : quint8 {
    none,
    buttons,
    settings,
    extra,
    custom_colors,
    macros,
    custom_scroll,
    side_button_library,
    side_buttons,
    sub_settings,
    debounce,
    lights,
    version,
};

// A mouse that keeps its settings in blocks: where its records stand, and what stands where in them.
// Everything else in a record is between the product's page and the mouse. A place 0: there is none.
struct mouse_model {
    int type = 0; // see product_types.h
    const char *log_name = nullptr; // of a mouse whose start the log follows step by step
    const char *log_class = nullptr; // under which the log tells the steps of a newer one
    report_rules rules = {};

    report_block settings; // one for each profile
    report_block buttons; // likewise
    report_block extra = {}; // one for all profiles
    report_block debounce = {}; // likewise
    report_block version = {}; // of the firmware, where the configuration program is told the whole record
    report_block side_buttons = {}; // which of them are there: the plate can be changed
    int color_size = 48; // of the colour picker's own record

    button_layout button = {};
    struct {
        int x = 0;
        int y = 0;
        int even = 6; // the value for the sensor's own
    } sensitivity = {};
    int polling_rate_at = 0;
    int profile_color_at = 0;
    int angle_snapping_at = 0;
    int debounce_at = 0; // in the debounce record, in ms
    int lift_off_at = 0; // in the extra record; the byte behind it tells whether it is calibrated
    dpi_layout dpi = {};
    light_layout light = {};

    // In the order in which the monitor and the configuration program exchange them.
    std::array<mouse_item, 7> items = {mouse_item::buttons, mouse_item::settings, mouse_item::custom_colors,
        mouse_item::macros, mouse_item::extra};

    // The order on the cable of those that the mouse keeps; one without a block is passed over.
    std::array<mouse_item, 6> reading = {mouse_item::extra, mouse_item::settings, mouse_item::buttons,
        mouse_item::side_buttons, mouse_item::macros};
    std::array<mouse_item, 6> writing = {mouse_item::buttons, mouse_item::side_buttons, mouse_item::settings,
        mouse_item::extra, mouse_item::macros};

    bool has_battery = false; // its records follow the items
    int profiles = 5;
    bool one_profile = false; // which is read without asking for it
    bool is_kept_on_computer = false; // the mouse holds nothing but the profile in use
    bool is_noted_on_computer = false; // the settings file has a copy of what the mouse holds
    bool is_told_profile = true; // with report 5
    bool is_synced = true; // with the maker's other programs
    bool reports_keys_too = false; // functions that are none of the monitor's business
    bool knows_flip_shift = false; // it is told the state of the Flip-Shift key only when that changes

    struct {
        int at = 0;
        int value = 0;
    } presets[6] = {}; // in the settings of a mouse that was not read yet

    void log_step(const QString &text) const; // %1 is its log class; nothing without one
};

const mouse_model *find_mouse_model(int product_type); // null when the product is no such mouse
