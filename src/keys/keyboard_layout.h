#pragma once

#include "keys/key_layout.h"

enum class keyboard_size { full, tenkeyless, mini };
enum class keyboard_standard { ansi, iso, jis };

struct keyboard_form {
    keyboard_size size = keyboard_size::full;
    bool has_knobs = false; // and the mute key; a tenkeyless keyboard has room for one knob
    bool has_dial = false;
    bool has_macro_keys = false; // five, at the left
    bool has_thumb_keys = false; // three, below the space bar
    bool has_housing_lights = false; // four
};

namespace key_id
{
enum id : int {
    mute = 17,
    light_knob = 18,
    volume_knob = 19,
    caps_lock = 67,
    fn = 116,
    last_numbered = 123, // ids count from 1, row by row over a keyboard that has every key
    dial = 259,
    first_thumb_key = 260,
    first_housing_light = 270, // top left, bottom left, top right, bottom right
};
}

key_layout keyboard_layout(const keyboard_form &form, keyboard_standard standard);
key_layout with_housing_lights(key_layout keys, const keyboard_form &form); // as strips around the keys
keyboard_standard standard_of_region(int region); // as a keyboard tells where it was sold

layout_key keyboard_key(int id); // what the key is on any keyboard; it has no place
int key_on_wire(int wire); // its id; 0 for none
