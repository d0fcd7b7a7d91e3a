#pragma once

#include "lighting/key_effects/key_button.h"
#include "lighting/key_effects/key_matrix.h"

#include <map>

// What a keyboard's LEDs can do decides how it takes what the effects compute.
enum class key_style {
    colored_keys, // Fenk
    white_keys, // Lidu: only lit or not, and how brightly
    colored_zones, // Marqen, Tavo Plus Force: rings pass them by
};

// The keys of a keyboard as the effects paint on them. Keys that it does not have are ignored.
class key_field
{
public:
    key_field(key_style style, int key_count)
        : style(style)
        , keys(key_count)
    {
    }

    // Keys that have an effect as their own share one cycle for each speed.
    struct cycle {
        std::optional<int> level; // none: the effect leaves the keys' alpha alone
        int steps = 0; // so far
        int stage = 0;
    };

    key_button *find(int key) { return key >= 0 && key < int(keys.size()) ? &keys[key] : nullptr; }

    color_list make_color_list(const QVector<QColor> &colors, int mode, int start) const;
    void show_own_setting(
        key_button &key, const fenk_custom_key_setting_t &setting, bool keeps_color_position) const;
    void show_reaction(key_button &key, const fenk_custom_key_setting_t &setting) const;

    void paint(int key, const QColor &color, int heat = 0); // for white keys the heat, 0 to 10, is the light
    void paint_ring(int key, const QColor &color, bool is_on_ring);

    const key_style style;
    std::vector<key_button> keys;
    key_matrix matrix;
    key_rows own_rows; // for ripples on a keyboard that the matrix does not describe
    std::map<int, std::map<int, cycle>> shared_cycles; // by effect and speed

private:
    key_button::effect_part part_for(const fenk_custom_key_setting_t &setting) const;
    void show_setting(
        key_button &key, const fenk_custom_key_setting_t &setting, bool has_kept_position) const;
};
