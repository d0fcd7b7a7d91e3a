#pragma once

#include "utility/key_assignment/assignment_model.h"

#include <array>

// One of the two lines in which a key shows what it does. Texts are given by number.
struct key_line {
    std::optional<quint8> layer; // none: the line only names the key
    bool is_shown = true;
    bool is_in_popup = true;
    bool is_enabled = true;
    bool can_delete = true;
    int caption = 0;
    const char *marker = ""; // the caption in short
    int marker_tip = 0;
    int placeholder = 0; // in the popup, while there is no function
};

struct key_look {
    std::array<key_line, 2> lines;
    bool has_flip_shift_line = false;
    QString tile; // the picture behind its legend
    bool is_knob = false; // then the tile has a legend of its own
};

key_look look_of_key(int product_type, quint16 key, const key_facts &facts);
bool has_key_rules(int product_type); // every keyboard; mice are all alike
bool is_knob(int product_type, quint16 key);
QMargins view_margins(int product_type);
