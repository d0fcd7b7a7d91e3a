// The Teskor and the two Solens, which hold only the profile in use.

#include "foundation/product_types.h"
#include "products/keyboards/keyboard_keys.h"
#include "products/keyboards/pro_keyboard_model.h"

namespace
{
using model = pro_keyboard_model;
using namespace key_zones;

enum key : int {
    esc = 1,
    t = 50,
    k = 75,
    b = 92,
    up = 100,
    super = 107,
    left = 119,
    down,
    right,
    pad_0,
    pad_dot
};
enum function : quint16 { next_effect = 0x080B, brighter = 0x080E, darker = 0x080F };

struct record_sizes {
    int key_map, function_keys, flip_shift, backlight;
};

std::array<model::table, model::record_count> tables_of(const record_sizes &sizes)
{
    std::array<model::table, model::record_count> tables = {model::summed("key_map", 0xA1, 6, sizes.key_map),
        model::summed("caps_lock", 0xA2, 7, 11),
        model::summed("function_keys", 0xA3, 10, sizes.function_keys),
        model::summed("flip_shift", 0xA5, 12, sizes.flip_shift),
        model::summed("backlight", 0xB0, 17, sizes.backlight)};
    for (int record = 0; const char *name :
         {"GameModeKeys", "CapsLockKey", "FunctionKeys", "FlipZoneKeys", "BacklightSettings"})
        tables[record++].setting = name;
    return tables;
}

model::key_zones zones_of_full_size()
{
    model::key_zones zones = {.flip_shift = flip_zone,
        .function_keys = upper_row + QVector<int>{up, left, down, right},
        .with_fn = {{up, brighter}, {down, darker}, {right, next_effect}}};
    for (int place = 0; place < upper_row.size(); ++place)
        zones.with_fn[upper_row[place]] = factory_function_with_fn(place);
    return zones;
}

model teskor()
{
    return {.type = product::teskor,
        .tables = tables_of({.key_map = 134, .function_keys = 157, .flip_shift = 85, .backlight = 365}),
        .zones = zones_of_full_size(),
        .macro_count = 0,
        .own_wires = {{key_id::fn, 97}, {super, 105}},
        .on_computer = {{"core_kb/mechanical/default.dat", "Can't find Teskor's default file!", "Tesk"}},
        .selection_at = 7,
        .first_level = 69,
        .lighting_type = product::kaldor_100_orva,
        .leds = spread_leds(keys_with_lights(keyboard_size::full), 118),
        .frame_size = 378,
        .brightness_step = 65,
        .tells_level = true,
        .start_text = "Teskor start effect = %1"};
}

model solen()
{
    return {.type = product::solen,
        .tables = tables_of({.key_map = 150, .function_keys = 157, .flip_shift = 85, .backlight = 26}),
        .zones = zones_of_full_size(),
        .macro_count = 0,
        .own_wires = {{esc, 123}, {t, 113}, {k, 46}, {b, 53}, {key_id::fn, 141}, {pad_0, 132},
            {pad_dot, 143}},
        .on_computer = {{"core_kb/membrane/default.dat", "Can't find Solen's default file!", "Solen"}},
        .effect_at = 3,
        .speed_at = 4,
        .level_at = 5,
        .common_state_at = 8,
        .first_level = 69,
        .is_striped = true,
        .lighting_type = product::solen,
        .grid = {5, 1},
        .cells = {{1, {0, 0}}, {2, {1, 0}}, {3, {2, 0}}, {4, {3, 0}}, {5, {4, 0}}},
        .leds = {1, 2, 3, 4, 5},
        .frame_size = 18,
        .brightness_step = 65,
        .start_text = "SOLEN start effect = %1"};
}

// The FN layer of the Mini supplies the keys that it lacks.
model::key_zones zones_of_mini()
{
    model::key_zones zones = {.flip_shift = {46, 47, 48, 49, 50, 68, 69, 70, 71, 88, 89, 90, 91, 92},
        .function_keys = {23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 36, 59, 51, 52, 53, 54, 55, 56, 57,
            38, 73, 74, 75, 76, 77, 78, 39, 93, 94, 95, 96, up, down, right},
        .with_fn = {{up, brighter}, {down, darker}, {right, next_effect}}};
    QMap<int, int> lacking = {{36, 22}, {59, 37}, {55, 14}, {56, 15}, {57, 16}, {38, 60}};
    for (int place = 0; place < 12; ++place)
        lacking[zones.function_keys[place]] = upper_row[place];
    for (const auto &[key, other] : lacking.toStdMap())
        zones.with_fn[key] = function_code::key | keyboard_key(other).usage;

    // What a large keyboard has on its upper row: by key, the place there.
    const QMap<int, int> places = {
        {51, 0}, {52, 1}, {53, 2}, {73, 4}, {74, 5}, {75, 6}, {76, 7}, {93, 8}, {94, 12}, {95, 13}, {96, 14}};
    for (const auto &[key, place] : places.toStdMap())
        zones.with_fn[key] = factory_function_with_fn(place);
    return zones;
}

model solen_mini()
{
    model mini = solen();
    mini.type = product::solen_mini;
    mini.form.size = keyboard_size::mini;
    mini.tables = tables_of({.key_map = 150, .function_keys = 294, .flip_shift = 61, .backlight = 26});
    mini.zones = zones_of_mini();
    mini.macro_count = key_id::last_numbered;
    mini.on_computer = {
        "core_kb/solen_mini/default.dat", "Can't find SOLEN_MINI's default file!", "SOLEN_MINI"};
    mini.brightness_step = 25;
    mini.has_color_state = true;
    mini.start_text = "SOLEN_MINI start effect = %1";
    return mini;
}
} // namespace

std::vector<pro_keyboard_model> core_models()
{
    return {teskor(), solen(), solen_mini()};
}
