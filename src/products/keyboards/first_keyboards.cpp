// The rows of the first generation: Fenk, Lidu, Marqen and Tavo.

#include "foundation/product_types.h"
#include "products/keyboards/keyboard_model.h"

namespace
{
using enum keyboard_item;
namespace tables = keyboard_tables;

keyboard_table with_report(keyboard_table table, quint8 report)
{
    (table.short_block.size ? table.short_block : table.block).report = report;
    return table;
}

keyboard_table other_table(keyboard_item item, const char *part, const report_block &block)
{
    return {.item = item, .part = part, .block = block};
}

keyboard_model fenk()
{
    return {
        .type = product::fenk_mk_fx,
        .form = {.has_macro_keys = true, .has_thumb_keys = true},
        .tables = {tables::function_keys(0xA1), tables::macro_keys(0xA2), tables::thumb_keys(0xA3),
            tables::caps_lock(0xB2), tables::flip_shift(0xA5), tables::key_map(125, 0xA0),
            other_table(key_colors, "report_23", tables::carried(23, 239, 0xB3)),
            tables::backlight(13, 32, 0xB1)},
        .exchange = {function_keys, macro_keys, thumb_keys, caps_lock, flip_shift, macros, common_data,
            region, key_map, backlight, key_colors, zone_presets, own_zones, custom_keys, kept_colors,
            sub_settings, kept_mixes},
        .reading = {function_keys, caps_lock, thumb_keys, flip_shift, macro_keys, macros, key_map, key_colors,
            backlight},
        .writing = {function_keys, macro_keys, thumb_keys, caps_lock, flip_shift, macros, key_map, key_colors,
            backlight},
        .macros = keyboard_macro_kind::in_halves,
        .has_short_profile_report = true,
        .typing_function = 0,
        .light = {.level_at = 3},
        .presets = preset_layouts::fenk(),
        .steps = {.loading = "fenk_mk_fx read setting",
            .checking_macros = "Before fenk_mk_fx checking macro list"},
    };
}

// Their record of Caps Lock is longer than the one that is exchanged, and takes only that key.
keyboard_model lidu(int type, const preset_layout &presets)
{
    keyboard_table caps = tables::caps_lock();
    caps.short_block = {.report = 10, .size = 13, .sum_at = 11, .selector = 0xA4, .profile_at = 2};
    caps.bytes_read = 5;
    caps.bytes_written = 1;
    return {
        .type = type,
        .tables = {tables::function_keys(0xA1), tables::macro_keys(), tables::thumb_keys(), caps,
            tables::flip_shift(0xA5), tables::key_map(149, 0xA0), tables::backlight(13, 160, 0xB1)},
        .exchange = {function_keys, flip_shift, macros, common_data, region, sound_feedback, key_map,
            caps_lock, backlight, sub_settings},
        .reading = {caps_lock, function_keys, flip_shift, macros, key_map, backlight},
        .writing = {function_keys, macros, flip_shift, caps_lock, key_map, backlight},
        .typing_function = 0xFB,
        .light = {.level_at = 11},
        .presets = presets,
    };
}

keyboard_model lidu_mechanical()
{
    keyboard_model model = lidu(product::lidu_mechanical, preset_layouts::lidu_mechanical());
    model.form.size = keyboard_size::tenkeyless;
    model.exchange.insert(model.exchange.end(), {custom_keys, own_zones, zone_presets, heat_modes});
    return model;
}

// The suite writes the second functions without a length.
keyboard_table tavo_flip_shift(int selector)
{
    keyboard_table table = tables::short_flip_shift(selector);
    table.short_block.high_byte_first = true;
    return table;
}

keyboard_model tavo_plus()
{
    return {
        .type = product::tavo_plus,
        .form = {.has_macro_keys = true},
        .tables = {tables::function_keys(0xA1), tables::macro_keys(0xA2), tables::thumb_keys(0xA3),
            tables::caps_lock(0xA4), tavo_flip_shift(0xA5), tables::key_map(149, 0xA0),
            tables::backlight(13, 18, 0xB1)},
        .reading = {function_keys, caps_lock, thumb_keys, flip_shift, macro_keys, macros, key_map, backlight},
        .writing = {function_keys, macro_keys, thumb_keys, caps_lock, macros, flip_shift, key_map, backlight},
        .typing_function = 0xFB,
        .presets = preset_layouts::tavo_plus(),
    };
}

// The same tables under other numbers.
keyboard_model renumbered_tavo(int type, const keyboard_table &second_functions, int backlight_size,
    const preset_layout &presets, std::initializer_list<keyboard_item> more_exchanged)
{
    keyboard_model model = tavo_plus();
    model.type = type;
    model.tables = {with_report(tables::function_keys(0x60), 8), with_report(tables::macro_keys(0xA0), 13),
        with_report(tables::thumb_keys(0xD0), 11), tables::caps_lock(0x90), with_report(second_functions, 9),
        tables::key_map(149, 0x40), tables::backlight(16, backlight_size, 0x70)};
    model.exchange.insert(model.exchange.end(), more_exchanged);
    model.light.level_at = presets.level_at;
    model.presets = presets;
    return model;
}

keyboard_model tavo_plus_force()
{
    keyboard_model model = renumbered_tavo(product::tavo_plus_force, tavo_flip_shift(0xB0), 20,
        preset_layouts::tavo_plus_force(),
        {pressure_curves, kept_colors, sub_settings, kept_mixes, pressure_keys, pressure_presets});
    report_block curves = tables::carried(29, 23, 0xC1);
    curves.high_byte_first = true;
    curves.profile_at = 3;
    model.tables.push_back(other_table(pressure_curves, "report_29", curves));
    model.tables.push_back(other_table(pressure_keys, "report_25", tables::carried(25, 103, 0xC2)));
    model.reading.insert(model.reading.end(), {pressure_curves, pressure_keys});
    model.writing.insert(model.writing.end() - 1, pressure_curves);
    model.writing.push_back(pressure_keys);
    model.steps = {"tavo_plus_force read device/* */data", "tavo_plus_force read setting",
        "Before tavo_plus_force checking macro list", "Before tavo_plus_force set preset effect"};
    return model;
}

keyboard_model marqen()
{
    keyboard_model model =
        renumbered_tavo(product::marqen, tables::short_flip_shift(0xB0), 36, preset_layouts::marqen(),
            {zone_presets, own_zones, custom_keys, kept_colors, sub_settings, kept_mixes, bluetooth});
    model.form.has_housing_lights = true;
    model.typing_function = 9;
    return model;
}
} // namespace

std::vector<keyboard_model> first_keyboard_models()
{
    return {fenk(), lidu(product::lidu_membrane, preset_layouts::lidu_membrane()), lidu_mechanical(),
        marqen(), tavo_plus(), tavo_plus_force()};
}
