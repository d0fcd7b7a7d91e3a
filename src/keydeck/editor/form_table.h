#pragma once

#include "keydeck/core/function_table.h"

// What the settings form of a function shows: one line of colour, effect, speed and brightness for each
// level.
struct form_row {
    enum head_t { no_head, assigned_app, system_default, reading };
    struct level {
        const char *name; // in the names of its widgets
        int caption = 0; // a text number
    };

    const char *name;
    std::vector<level> levels = {{""}};
    head_t head = no_head;
    bool has_switches = false; // a level can be left out
    bool has_color_only = false;
    struct {
        int slider_end = 0; // 0: the thresholds are not shown
        int highest = 0; // that can be typed
        int unit = 0; // a text number
    } thresholds = {};
};

const form_row &form_of(const smart_key_row &function);

// For media keys that follow a music player; the editor shows the plain form while there is no such client.
extern const form_row play_and_pause_form;
extern const form_row track_form;

// The form of a load with the choice between load and temperature, which the editor does not offer.
form_row form_with_reading(const smart_key_row &function);

// A threshold stays between those of its neighbours.
int clamp_threshold(const function_settings &settings, int level, int wanted, int highest);
