#pragma once

#include "lighting/key_effects/key_field.h"

#include <QMap>

// Where a keyboard that is lit by presets keeps its light. A place 0 in the backlight record, or -1 in the
// sub settings, means that it has no such value.
struct preset_layout {
    struct zone {
        const char *name;
        QVector<int> lights; // none: all
    };

    int lights = 0; // that the suite can paint
    key_style style = key_style::colored_zones;
    int (*light_of_key)(int id) = nullptr; // -1 for none
    QMap<int, int> effects = {}; // the record's number for each preset_effect
    QVector<int> by_suite = {}; // of those numbers

    int effect_at = 0;
    int speed_at = 0;
    int slowest = 1; // of three speeds
    int level_at = 0; // 0 to 5
    int flow_at = 0;
    int colors_at = 0; // red, green and blue of each light
    int custom_at = 0;
    bool has_custom_keys = false;
    std::vector<zone> zones = {};

    // What only the suite needs of a profile.
    QByteArray first_sub_settings = {};
    int heat_rate_at = -1;
    int heats_all_at = -1;
    int ring_width_at = -1;
    int sound_colors_at = -1;
};

// Of the Fenk: 31 colours that it knows by number, or one for each key in record 23.
namespace fenk_colors
{
constexpr int number_at = 13; // in the backlight record
constexpr int for_each_key = 31;
constexpr int block_at = 18;

QColor of_key(const QByteArray &backlight, const QByteArray &key_colors, int light);
} // namespace fenk_colors

// The layouts, by product.
namespace preset_layouts
{
preset_layout fenk();
preset_layout lidu_membrane();
preset_layout lidu_mechanical();
preset_layout marqen();
preset_layout tavo_plus();
preset_layout tavo_plus_force();
} // namespace preset_layouts
