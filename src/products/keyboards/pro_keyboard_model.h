#pragma once

#include "keys/keyboard_layout.h"
#include "products/base/key_table.h"
#include "products/base/report_block.h"

// The newer keyboards, which keep a word of four bytes for each function of a key.
struct pro_keyboard_model {
    enum record { key_map, caps_lock, function_keys, flip_shift, backlight, macro_keys, record_count };
    enum backlight_place { effect_at = 4, speed_at, level_at, common_state_at, selection_at, colors_at };

    struct table {
        const char *part = nullptr; // its name in a profile
        int selector = 0;
        report_block block = {}; // without a size where the keyboard has no such record
    };

    int type = 0; // see product_types.h
    keyboard_form form = {};
    std::array<table, record_count> tables = {};
    int frame_size = 0;
    int brightness_step = 0; // of all devices, for a notch of the knob or a press of the key

    // These follow from the form.
    key_table keys = {};
    QVector<int> leds = {}; // the ids of their keys, in the order of frame and backlight record

    bool is_small() const { return form.size != keyboard_size::full; }
    key_layout layout(int region) const { return keyboard_layout(form, standard_of_region(region)); }
};

const pro_keyboard_model *find_pro_keyboard_model(int product_type); // null for any other product
