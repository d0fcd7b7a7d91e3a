#pragma once

#include "products/keyboards/pro_keyboard_model.h"

// The Kaldor2 Mini Air. Its firmware knows a key by several numbers: the scan index in commands and
// notifications, the wire in the key map and the Flip-Shift record, and the LED. Where a key has no such
// number, or a number no key, the answer is -1.
namespace mini_air
{
enum record {
    key_map,
    caps_lock,
    function_keys,
    flip_shift,
    backlight,
    strip_colors,
    smart_slots,
    record_count
};
enum backlight_place { effect_at = 4, speed_at, level_at, common_level_at, theme_at, colors_at = 10 };
enum key_group_id { alone = 1, shifted = 2 }; // under which a key keeps its path, timer or partner

constexpr int first_word_at = 4; // in the key map, the function keys and Flip-Shift
constexpr int wire_count = 128;
constexpr int function_key_count = 32; // their record has them alone, then once more with FN
constexpr int led_count = 75;
constexpr int strip_led_count = 30; // the second LEDs of some keys, and the slots of their smart functions
constexpr int profile_slot = 13; // of these, the one that shows the profile
constexpr int highest_level = 70;
constexpr int japan = 4; // a region; 0 is America, all others have the European layout

key_layout layout(int region);
key_cells cells(int region); // in the grid of the effects
const pro_keyboard_model &model(); // what it has in common with the wired ones: its keys and smart keys
const key_table &keys();

int scan_index(int key, int region);
int key_of_scan_index(int index, int region);
int key_of_wire(int wire);
int key_of_function_word(int word);

int led_of_key(int key, int region);
const QMap<int, int> &keys_of_strip(); // by slot
const QMap<int, int> &color_places(); // by key: of its red in the backlight record; green and blue follow

quint16 firmware_code(quint16 function); // 0 for what the firmware does not do itself

constexpr int hours_left(int percent)
{
    return std::max(1, percent * 21 / 60);
}
} // namespace mini_air
