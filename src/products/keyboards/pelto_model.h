#pragma once

#include "keys/keyboard_layout.h"

#include <QMap>

// The two Peltos hold one profile, and number their keys by positions in a matrix. The suite keeps three
// bytes for each position {function, modifiers, usage}, the keyboard four.
struct pelto_model {
    using entries = QMap<int, QByteArray>;

    int type = 0;
    bool is_fx = false;
    int positions = 0;
    quint8 sum_mask = 0; // turns the sum of a command into its last byte

    int key_map_size = 0;
    char macro_type = 0; // in the keyboard's entry of a macro key
    int first_macro = 0; // they are numbered in the order of their positions
    int macro_size = 0;
    entries functions; // the keyboard's entry for each that is no key
    entries fixed; // by position, whatever the user wants

    QByteArray first_matrix;
    QByteArray first_light;
    QMap<int, int> position_of_key; // by id

    key_layout layout(int region) const { return keyboard_layout({}, standard_of_region(region)); }
};

const pelto_model *find_pelto_model(int product_type); // null for other products

// Where their records keep what the lighting page shows.
namespace pelto_light
{
constexpr int effect_at = 2, speed_at = 3, level_at = 5; // of the plain one; 0 to 10
constexpr int fx_effect_at = 3, fx_speed_at = 4, fx_color_at = 6; // its level goes to 50
constexpr int own_picture = 9; // as the colour, in place of its blue: red, green and blue for each position
constexpr int picture_at = 2, picture_size = 512, picture_slot = 514;
} // namespace pelto_light
