#pragma once

#include "keydeck/core/function_table.h"

// What the settings form of a function shows: one line of colour, effect, speed and brightness for each
// level.
struct form_row {
    struct level {
        const char *name; // in the names of its widgets
        int caption = 0; // a text number
    };

    const char *name;
    std::vector<level> levels = {{""}};
    bool has_app = false; // the choice of the program that the function belongs to
    bool has_switches = false; // a level can be left out
    bool has_color_only = false;
    struct {
        int slider_end = 0; // 0: the thresholds are not shown
        int highest = 0; // that can be typed
        int unit = 0; // a text number
    } thresholds = {};
};

const form_row &form_of(const smart_key_row &function);

// A threshold stays between those of its neighbours.
int clamp_threshold(const function_settings &settings, int level, int wanted, int highest);
