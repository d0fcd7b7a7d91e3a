#pragma once

#include "devices/base/report_block.h"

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
};

// A mouse that keeps its settings in blocks: where its records stand, and what stands where in them.
// Everything else in a record is between the product's page and the mouse. A place 0: there is none.
struct mouse_model {
    int type = 0; // see product_types.h

    report_block settings; // one for each profile
    report_block buttons; // three bytes for each button: a function and what it needs
    report_block extra; // one for all profiles
    report_block side_buttons; // which of them are there: the plate can be changed
    int button_count = 0;

    struct {
        int x = 0;
        int y = 0;
    } sensitivity;
    int stages_at = 0; // which DPI stages are switched on, a bit for each
    int stage_at = 0; // the one in use
    int polling_rate_at = 0;

    struct {
        int at = 0; // of the first of five stages
        int width = 1; // bytes, low byte first
        int unit = 50; // DPI = (value + offset) * unit
        int offset = 0;
        int highest = 0; // of the sensor
    } dpi;

    // In the order in which the monitor and the configuration program exchange them.
    std::array<mouse_item, 7> items = {mouse_item::buttons, mouse_item::settings, mouse_item::custom_colors,
        mouse_item::macros, mouse_item::extra};

    bool is_kept_on_computer = false; // the mouse holds nothing but the profile in use
    bool one_profile = false; // which is read without asking for it
    bool is_synced = true; // with the maker's other programs
    bool reports_keys_too = false; // functions that are none of the monitor's business
    bool knows_flip_shift = false; // it is told the state of the Flip-Shift key only when that changes

    int get_dpi(const QByteArray &record, int stage) const;
    void set_dpi(QByteArray &record, int stage, int value) const;
};

const mouse_model *find_mouse_model(int product_type); // null when the product is no such mouse
