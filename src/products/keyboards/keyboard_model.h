#pragma once

#include "keys/keyboard_layout.h"
#include "products/base/report_block.h"
#include "products/keyboards/preset_layout.h"

#include <vector>

enum class keyboard_item : quint8 {
    function_keys,
    macro_keys,
    thumb_keys,
    caps_lock, // and the FN key
    flip_shift, // the keys' second functions
    key_map,
    extension,
    backlight,
    more_function_keys, // of a keyboard that has more of them than others
    key_colors,
    pressure_curves,
    pressure_keys,

    // These travel between the programs beside the tables.
    macros,
    common_data,
    region,
    sound_feedback,
    key_lights, // colours and gradients, where each key has a light
    zone_settings,
    bluetooth,
    pressure_presets,

    // See custom_light_records.
    custom_keys,
    zone_presets,
    own_zones,
    sub_settings,
    heat_modes,
    kept_colors,
    kept_mixes,
};

// How a keyboard takes a macro.
enum class keyboard_macro_kind { whole, in_halves };

enum class keyboard_light_kind { presets, white, colored_zones, white_keys, colored_keys };

// A kind of records, one for each profile. Most hold keys: a function and two parameters for each.
struct keyboard_table {
    enum owner : quint8 { every_product, those_with_m_keys, those_with_t_keys };

    keyboard_item item = {};
    const char *setting = nullptr; // its name in the settings file
    const char *part = nullptr; // and in a profile
    report_block block; // as the programs exchange it
    int macro_keys = 0; // how many of its keys can play a macro
    int first_at = 3; // where the first of them stands
    int key_size = 3; // bytes of each
    owner owner = every_product;
    bool is_only_exchanged = false; // the keyboard has no use for it
    report_block short_block = {}; // of a keyboard that has those keys only, from byte 3 on
    int bytes_read = 0; // of that; 0: those of the keys
    int bytes_written = 0;
    const char *held_setting = nullptr; // its name in default data, which have it in both forms

    // As the keyboard has it.
    const report_block &held_block() const { return short_block.size ? short_block : block; }
    QByteArray to_keyboard(const QByteArray &record, int profile) const;
    void from_keyboard(const QByteArray &held, QByteArray &record) const;
};

// What the older keyboards have in common. Each family selects the records by numbers of its own.
namespace keyboard_tables
{
// A record whose byte 2, its profile, the monitor leaves as it is.
constexpr report_block carried(quint8 report, int size, int selector)
{
    return {.report = report,
        .size = size,
        .sum_at = size - 2,
        .selector = selector,
        .profile_at = 2,
        .is_profile_carried = true};
}

constexpr keyboard_table key_map(int size, int selector = 0)
{
    return {.item = keyboard_item::key_map,
        .setting = "key_mapping_data",
        .part = "key_map",
        .block = carried(6, size, selector)};
}

constexpr keyboard_table backlight(quint8 report, int size, int selector = 0)
{
    return {.item = keyboard_item::backlight,
        .setting = "backlight_setting",
        .part = "backlight",
        .block = carried(report, size, selector)};
}

constexpr keyboard_table function_keys(int selector = 0)
{
    return {.item = keyboard_item::function_keys,
        .setting = "f_key_data",
        .part = "function_keys",
        .block = {.report = 7, .size = 95, .sum_at = 93, .selector = selector, .profile_at = 2}};
}

constexpr keyboard_table macro_keys(int selector = 0)
{
    return {.item = keyboard_item::macro_keys,
        .setting = "m_key_data",
        .part = "macro_keys",
        .block = {.report = 8, .size = 35, .sum_at = 33, .selector = selector, .profile_at = 2},
        .macro_keys = 10,
        .owner = keyboard_table::those_with_m_keys};
}

constexpr keyboard_table thumb_keys(int selector = 0)
{
    return {.item = keyboard_item::thumb_keys,
        .setting = "t_key_data",
        .part = "thumb_keys",
        .block = {.report = 9, .size = 23, .sum_at = 21, .selector = selector, .profile_at = 2},
        .macro_keys = 6,
        .owner = keyboard_table::those_with_t_keys};
}

constexpr keyboard_table caps_lock(int selector = 0)
{
    return {.item = keyboard_item::caps_lock,
        .setting = "cap_lock_fn_key_data",
        .part = "caps_lock",
        .block = {.report = 10, .size = 8, .sum_at = 6, .selector = selector, .profile_at = 2}};
}

constexpr keyboard_table flip_shift(int selector = 0)
{
    return {.item = keyboard_item::flip_shift,
        .setting = "flip_key_data",
        .part = "flip_shift",
        .block = {.report = 11, .size = 294, .sum_at = 292, .selector = selector, .profile_at = 3},
        .macro_keys = 96,
        .first_at = 4};
}

// The newer ones have room for twenty of these.
constexpr keyboard_table short_flip_shift(int selector = 0)
{
    keyboard_table table = flip_shift();
    table.macro_keys = 20;
    table.short_block = {.report = 11, .size = 65, .sum_at = 63, .selector = selector, .profile_at = 2};
    return table;
}

// Thirty keys in the exchange, of which a keyboard has the first few.
constexpr keyboard_table extension(int keys, const report_block &held)
{
    return {.item = keyboard_item::extension,
        .setting = "extend_key",
        .part = "extension",
        .block = {.size = 90},
        .macro_keys = keys,
        .first_at = 0,
        .short_block = held};
}
} // namespace keyboard_tables

std::vector<keyboard_item> usual_keyboard_exchange(); // a keyboard leaves out the tables that it lacks

struct keyboard_model {
    int type = 0; // see product_types.h
    keyboard_form form = {};

    report_rules rules = {};

    std::vector<keyboard_table> tables; // the keys that can play a macro are numbered through all of them
    std::vector<keyboard_item> exchange = usual_keyboard_exchange(); // in the order in which it travels
    std::vector<keyboard_item> reading = {}; // the order of tables and macros on the cable
    std::vector<keyboard_item> writing = {};

    keyboard_macro_kind macros = keyboard_macro_kind::whole;
    bool has_short_profile_report = false; // report 5 has three bytes
    bool knows_driver = false; // is told that the suite runs, and with it whether the speakers are muted
    int typing_function = 0x19; // in its reports; 0: typing makes no sound
    bool is_kept_on_computer = false; // the keyboard holds nothing but the profile in use
    const char *first_settings = nullptr; // then: the delivered file that the user's settings start from

    struct {
        keyboard_light_kind kind = keyboard_light_kind::presets;
        int effect_at = 0; // in the backlight record; what the user can change on the keyboard itself
        int speed_at = 0;
        int level_at = 0;
    } light = {};
    preset_layout presets = {};

    struct {
        const char *reading = "", *loading = "", *checking_macros = "", *lighting = "";
    } steps = {}; // of its start, as the log names them

    key_layout layout(int region) const { return keyboard_layout(form, standard_of_region(region)); }
    bool exchanges(keyboard_item item) const { return std::ranges::count(exchange, item); }
    bool halves_macros() const { return macros == keyboard_macro_kind::in_halves; }
    size_t place_of(keyboard_item item) const; // among the tables
};

const keyboard_model *find_keyboard_model(int product_type); // null when the product is no such keyboard
std::vector<keyboard_model> first_keyboard_models(); // some of its rows

// In the backlight record of the Vambo Orva.
namespace vambo_zones
{
constexpr int count = 6;
constexpr int selection_at = 7; // of a theme

constexpr int red_at(int zone) // green, blue and alpha follow
{
    return 15 + 5 * zone;
}
} // namespace vambo_zones

namespace marqen_bluetooth
{
constexpr report_block block = {.report = 0x17, .size = 5, .selector = 0xC0};
constexpr int connected_at = 2, switched_on_at = 3, from_suite_at = 4;
} // namespace marqen_bluetooth
