#include "products/base/profile_layout.h"

#include "foundation/product_pairs.h"
#include "foundation/siblings.h"

#include <algorithm>

using namespace product;

namespace
{
using items = std::vector<profile_item>;

// The words of the table.

profile_item record(int size, std::initializer_list<std::pair<int, int>> bytes = {})
{
    QByteArray content(size, 0);
    for (const auto &[at, value] : bytes)
        content[at] = char(value);
    return {profile_item::record, content};
}

// A report of the device: its id and length in front, from 256 on in two bytes.
profile_item report(int id, int size, std::initializer_list<std::pair<int, int>> bytes = {})
{
    profile_item item = record(size, bytes);
    item.content[0] = char(id);
    item.content[1] = char(size);
    if (size > 255)
        item.content[2] = char(size >> 8);
    return item;
}

profile_item list(profile_item element)
{
    return {profile_item::list, {}, {std::move(element)}};
}
profile_item map(profile_item element)
{
    return {profile_item::map, {}, {std::move(element)}};
}

profile_item named(const char *name, profile_item item)
{
    item.name = name;
    return item;
}

// For the items that many models have in a size of their own.
auto reports_named(const char *name)
{
    return [name](int id, int size, std::initializer_list<std::pair<int, int>> bytes = {}) {
        return named(name, report(id, size, bytes));
    };
}

profile_item only_for(std::vector<int> models, profile_item item)
{
    item.only_for = std::move(models);
    return item;
}

profile_item wrapped(profile_item list)
{
    list.is_wrapped = true;
    return list;
}

items operator+(items first, const items &second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

const profile_item data{profile_item::data};
const profile_item programs{profile_item::programs};
const profile_item picture{profile_item::picture};
const profile_item byte{profile_item::byte, QByteArray(1, 0)};
const profile_item text{profile_item::text};

const auto buttons = reports_named("buttons");
const auto settings = reports_named("settings");
const auto key_map = reports_named("key_map");
const auto backlight = reports_named("backlight");
const auto fn_keys = reports_named("function_keys");
const auto flip_zone = reports_named("flip_shift");
const auto macro_keys = reports_named("macro_keys");

const profile_item sounds = named("sounds", record(2));
const profile_item timers = named("timers", map(record(11)));
const profile_item favorites = named("favorites", list(record(4)));
const profile_item quick_launches = named("quick_launches", map(text));
const profile_item partner_keys = named("partner_keys", map(record(75)));
const profile_item mouse_common = named("mouse_common", record(4, {{1, 6}, {2, 6}, {3, 6}}));
const profile_item colors = named("colors", record(35));
const profile_item old_colors = named("colors", record(48));
const profile_item extra = named("extra", report(15, 6));

const profile_item macros = named("macros", list(report(14, 2002)));
const profile_item mouse_macros = named("macros", list(report(8, 1043)));
const profile_item keyboard_macros = named("macros", list(report(8, 1044)));

const profile_item keyboard_common = named("keyboard_common", record(1));
const profile_item sound_feedback = named("sound_feedback", record(5));
const profile_item f_keys = fn_keys(7, 95);
const profile_item m_keys = macro_keys(8, 35);
const profile_item t_keys = named("thumb_keys", report(9, 23));
const profile_item caps_lock = named("caps_lock", report(10, 8));
const profile_item new_caps_lock = named("caps_lock", report(7, 11, {{5, 11}, {6, 10}}));
const profile_item flip_keys = flip_zone(11, 294);
const profile_item report_12 = named("report_12", report(12, 6));
const profile_item extension = named("extension", record(90));
const profile_item key_colors = named("key_colors", map(list(record(15))));
const profile_item key_gradients = named("key_gradients", map(record(2424, {{16, 255}, {20, 5}})));
const profile_item custom_keys = named("custom_keys",
    list(list(record(534, {{4, 255}, {5, 255}, {6, 255}, {7, 255}, {12, 1}, {13, 1}, {18, 2}}))));
const items key_functions = {named("layer_programs", map(map(text))),
    named("layer_partner_keys", map(map(record(75)))), named("layer_timers", map(map(record(11))))};
const items smart_keys = {named("smart_key_colors", report(20, 112)), named("smart_keys", report(22, 123))};
const profile_item trailer = named("trailer", record(2));

// What stands in front, by the generation of the device.
const items head = {data, programs, sounds};
const items mouse_head = head + items{timers, favorites, picture, quick_launches, partner_keys, mouse_common};
const items keyboard_head = {
    data, programs, quick_launches, sounds, timers, favorites, picture, partner_keys};
const items new_keyboard_head = head + items{picture, sound_feedback};

const profile_layout layouts[] = {
    // First-generation mice
    {{brel_black},
        mouse_head
            + items{buttons(7, 123), settings(6, 33), named("side_buttons", report(10, 30)), old_colors,
                macros}},
    {{halm_black, halm_gray}, mouse_head + items{buttons(7, 75), settings(6, 28), old_colors, macros}},
    {{vask_emp}, mouse_head + items{buttons(7, 71), settings(6, 41), old_colors, macros, extra}},
    {{ostra}, mouse_head + items{buttons(7, 99), settings(6, 35), old_colors, macros}},
    {{vask_nuvo_vizor}, mouse_head + items{buttons(7, 59), settings(6, 35), old_colors, macros, extra}},
    {{vask_orva, vask_orva_16k},
        mouse_head
            + items{buttons(7, 77), only_for({vask_orva}, settings(6, 105)),
                only_for({vask_orva_16k}, settings(6, 126)), extra, macros,
                named("sub_settings", record(1))}},
    {{halm_orva_black}, mouse_head + items{buttons(7, 75), settings(6, 37, {{14, 0x33}}), colors, macros}},
    {.ids = {melo_100},
        .items = mouse_head + items{buttons(7, 69), settings(6, 63), colors, mouse_macros},
        .id_otherwise = melo_120,
        .sensors_differ = true},
    {.ids = {rt100},
        .items = mouse_head + items{buttons(7, 69), settings(6, 63), colors, mouse_macros},
        .sensors_differ = true},

    // Mice with a single profile: for files only
    {.ids = {pesk},
        .items = mouse_head + items{settings(6, 65), named("extra", report(32, 4))},
        .keeps_stored = false},
    {.ids = {vask_nuvo_se},
        .items = mouse_head + items{named("settings", record(24))},
        .keeps_stored = false},

    // Second-generation mice
    {{vask_nuvo_ultra, vask_nuvo_ultra_icafe},
        mouse_head + items{buttons(7, 77), settings(6, 63), colors, mouse_macros}},
    {{vask_xp}, mouse_head + items{buttons(7, 125), settings(6, 174), colors, mouse_macros}},
    {{vask_pro}, mouse_head + items{buttons(7, 69), settings(6, 69), colors, mouse_macros}},
    {{vask_air}, mouse_head + items{buttons(7, 77), settings(6, 22), mouse_macros}},
    {{vask_pro_air},
        mouse_head + items{named("buttons", record(65)), named("settings", record(42)), colors, macros}},
    {{melo_200},
        head
            + items{timers, picture, quick_launches, partner_keys, mouse_common, named("buttons", record(65)),
                named("settings", record(33)), colors, macros}},
    {.ids = {nuvo_sel},
        .items = mouse_head
            + items{named("buttons", record(64, {{0, 0x51}, {1, 7}, {2, 0x26}})),
                named("flip_shift", record(64, {{0, 0x51}, {1, 7}, {2, 0x26}})),
                named("settings", record(64, {{0, 0x51}, {1, 6}, {2, 0x2E}, {21, 9}})), colors},
        .has_fixed_number = true,
        .offers_duplicates = false},
    {{nuvo_air},
        mouse_head
            + items{named("buttons", record(64)), named("settings", record(28)), colors, mouse_macros}},

    // Radio mice and their dock
    {{zinth_pro_air}, mouse_head + items{buttons(7, 69), settings(6, 63), colors, macros}},
    {{vask_xp_air},
        mouse_head
            + items{buttons(7, 125), settings(6, 78), colors, named("flag_c", byte), named("flag_a", byte),
                named("value_b", byte), macros, named("extra", record(3))}},
    {{vask_xp_air_dock},
        head
            + items{timers, favorites, picture, quick_launches, partner_keys,
                named("settings",
                    record(39,
                        {{0, 2}, {2, 9}, {3, 18}, {4, 250}, {6, 255}, {9, 255}, {10, 9}, {11, 18}, {12, 250},
                            {14, 255}, {15, 125}, {17, 255}, {18, 9}, {19, 18}, {20, 250}, {22, 255},
                            {23, 255}, {25, 255}, {26, 9}, {27, 18}, {28, 250}, {30, 125}, {31, 255},
                            {33, 255}})),
                colors}},

    // First-generation keyboards
    {{fenk_mk_fx},
        keyboard_head
            + items{key_map(6, 125), f_keys, m_keys, t_keys, caps_lock, flip_keys, report_12, macros,
                keyboard_common, backlight(13, 32), named("report_23", report(23, 239)), custom_keys,
                named("sub_settings", record(508, {{4, 3}, {12, 1}, {16, 60}, {20, 3}}))}},
    {{marqen},
        keyboard_head
            + items{f_keys, m_keys, t_keys, caps_lock, flip_keys, report_12, macros, keyboard_common,
                sound_feedback, key_map(6, 149), backlight(16, 36), custom_keys,
                named("sub_settings", record(5, {{0, 20}, {4, 2}}))}},
    {.ids = {lidu_membrane},
        .items = keyboard_head
            + items{f_keys, flip_keys, report_12, macros, keyboard_common, sound_feedback, caps_lock,
                key_map(6, 149), backlight(13, 160), named("sub_settings", record(4, {{0, 20}}))},
        .keeps_stored = false},
    {.ids = {lidu_mechanical},
        .items = keyboard_head
            + items{f_keys, flip_keys, report_12, macros, keyboard_common, sound_feedback, caps_lock,
                key_map(6, 149), backlight(13, 160), named("sub_settings", record(8, {{0, 20}, {4, 3}})),
                custom_keys, named("custom_zone", record(1))},
        .keeps_stored = false},
    {{pelto},
        {data, named("sound_enables", record(3)), named("led_types", record(9, {{1, 4}})), picture,
            named("key_matrix", record(480)), macros, programs}},
    {{pelto_fx},
        {named("led_types", record(9, {{1, 8}})), named("reaction_times", record(9, {{1, 4}})), data,
            named("sound_enables", record(3)), picture, named("key_matrix", record(378)), macros, programs,
            named("options", record(9, {{1, 3}})),
            named("user_pictures", record(2570, {{514, 1}, {1028, 2}, {1542, 3}, {2056, 4}})),
            named("colors", list(record(40))), named("mix_colors", list(record(40))),
            named("key_colors", list(list(record(40)))), named("key_colors_on", list(byte))}},
    {{tavo_plus},
        keyboard_head
            + items{f_keys, m_keys, t_keys, caps_lock, flip_keys, report_12, macros, keyboard_common,
                sound_feedback, key_map(6, 149), backlight(13, 18)}},
    {{tavo_plus_force},
        keyboard_head
            + items{f_keys, m_keys, t_keys, caps_lock, flip_keys, report_12, macros, keyboard_common,
                sound_feedback, key_map(6, 149), backlight(16, 20),
                named("report_29", record(23, {{0, 29}, {2, 23}})),
                named("sub_settings", record(11, {{0, 20}, {6, 1}})), named("report_25", report(25, 103)),
                named("custom_force", list(record(326, {{240, 1}})))}},

    // Second-generation keyboards
    {{vambo},
        keyboard_head
            + items{f_keys, m_keys, caps_lock, flip_keys, macros, keyboard_common, sound_feedback,
                key_map(6, 149), backlight(13, 58), extension}},
    {{vambo_orva},
        keyboard_head
            + items{f_keys, m_keys, caps_lock, flip_keys, macros, keyboard_common, sound_feedback,
                key_map(6, 149), backlight(13, 58), named("custom_modes", list(record(7))), extension}},
    {.ids = {kaldor},
        .items = keyboard_head
            + items{f_keys, caps_lock, flip_keys, macros, keyboard_common, sound_feedback, key_map(6, 133),
                extension, backlight(13, 156, {{6, 5}, {11, 255}})},
        .has_fixed_number = true},
    {.ids = {kaldor_100_orva, kaldor_tkl},
        .items = keyboard_head
            + items{f_keys, caps_lock, flip_keys, macros, keyboard_common, sound_feedback, key_map(6, 133),
                extension, named("backlight", record(443, {{0, 13}, {1, 1}, {2, 187}, {6, 5}, {7, 255}})),
                key_colors, key_gradients,
                only_for({kaldor_tkl}, named("more_function_keys", report(7, 143)))},
        .has_fixed_number = true},
    {.ids = {kaldor_tkl_pro, kaldor_pro},
        .items = new_keyboard_head + items{key_map(6, 134)} + key_functions
            + items{key_colors, key_gradients, new_caps_lock, flip_zone(12, 85), keyboard_macros,
                only_for({kaldor_tkl_pro}, fn_keys(10, 189)),
                only_for({kaldor_tkl_pro}, backlight(17, 299, {{4, 9}, {5, 6}, {6, 255}})),
                only_for({kaldor_pro}, fn_keys(10, 125)),
                only_for({kaldor_pro}, backlight(17, 371, {{4, 9}, {5, 6}, {6, 255}})),
                only_for({kaldor_pro}, macro_keys(11, 45))},
        .is_made_for_product = true},
    {{solen},
        new_keyboard_head + items{key_map(6, 150)} + key_functions
            + items{key_colors, new_caps_lock, flip_zone(12, 85), fn_keys(10, 157),
                backlight(17, 26, {{3, 9}, {4, 6}, {5, 69}})}},
    {{teskor},
        new_keyboard_head + items{key_map(6, 134)} + key_functions
            + items{key_colors, key_gradients, new_caps_lock, flip_zone(12, 85), fn_keys(10, 157),
                backlight(17, 365, {{4, 9}, {5, 6}, {6, 255}})}},

    // Third-generation keyboards
    {.ids = {kaldor2_max},
        .items = new_keyboard_head + items{key_map(6, 134)} + key_functions
            + items{key_colors, key_gradients, named("caps_lock", report(7, 14, {{5, 11}, {6, 10}})),
                flip_zone(12, 518), keyboard_macros, fn_keys(10, 181),
                backlight(17, 542, {{4, 9}, {5, 6}, {6, 255}}), macro_keys(11, 53), trailer},
        .takes_any_id = true},
    {.ids = {kaldor2_mini},
        .items = new_keyboard_head + items{key_map(6, 134)} + key_functions
            + items{key_colors, key_gradients, new_caps_lock, flip_zone(12, 518), keyboard_macros,
                fn_keys(10, 262), backlight(17, 332, {{4, 9}, {5, 6}, {6, 69}})}
            + smart_keys + items{trailer},
        .takes_any_id = true},
    {.ids = {kaldor2_mk},
        .items = new_keyboard_head + items{key_map(6, 134)} + key_functions
            + items{key_colors, key_gradients, new_caps_lock, flip_zone(12, 89), keyboard_macros,
                fn_keys(10, 189), backlight(17, 377, {{4, 9}, {5, 6}, {6, 255}}), macro_keys(11, 53),
                trailer},
        .takes_any_id = true},
    {{kaldor2_mini_air},
        new_keyboard_head + items{key_map(6, 134)} + key_functions
            + items{key_colors, key_gradients, new_caps_lock, flip_zone(12, 518), wrapped(macros),
                fn_keys(10, 262),
                named("backlight",
                    record(333, {{0, 17}, {1, 0x4C}, {2, 1}, {4, 1}, {5, 5}, {6, 69}, {7, 255}}))}
            + smart_keys + items{trailer}},
    {{solen_mini},
        new_keyboard_head + items{key_map(6, 150)} + key_functions
            + items{key_colors, new_caps_lock, flip_zone(12, 61), fn_keys(10, 294),
                backlight(17, 26, {{3, 9}, {4, 6}, {5, 69}}), macros}},

    // Headsets, microphone, lit mouse pads
    {.ids = {tobu_orva, ixu_air_dongle},
        .items = {data, named("settings", record(181)), programs, picture},
        .is_made_for_product = true},
    {.ids = {qir_max_air_dock},
        .items = {data, programs, picture,
            named("light",
                record(65,
                    {{1, 0xFE}, {2, 1}, {8, 2}, {9, 3}, {11, 255}, {12, 255}, {13, 255}, {14, 255}, {15, 255},
                        {16, 255}, {17, 255}, {18, 255}, {19, 255}, {20, 255}, {21, 255}, {22, 255},
                        {23, 255}, {24, 255}, {25, 255}, {26, 255}, {27, 255}, {28, 255}, {29, 255},
                        {30, 255}})),
            named("led_colors", record(80)), named("game_audio", record(35)), named("additional", record(11)),
            named("keen_ear", record(13)), named("microphone", record(19)), named("wheel", record(10)),
            named("audio", record(348))},
        .is_made_for_product = true},
    {{wicka_microphone}, {data, programs, favorites, picture, named("light", record(14)), colors}},
    {{orva_pad},
        {data, programs, picture, named("setting_b", record(19)), named("key_colors", list(record(15))),
            named("header", record(4, {{0, 4}})), named("setting_a", record(19, {{0, 2}})), key_gradients}},
};

} // namespace

bool profile_item::is_for(int model_id) const
{
    return only_for.empty()
        || std::ranges::count(only_for, find_listed(layouts, &profile_layout::ids, model_id));
}

bool profile_layout::has_model(int model_id) const
{
    return find_row(layouts, &profile_layout::ids, model_id) == this;
}

bool profile_layout::are_alike(int model_id, int other_id) const
{
    if (!has_model(model_id) || !has_model(other_id) || (sensors_differ && model_id != other_id))
        return false;
    return std::all_of(items.begin(), items.end(),
        [=](const profile_item &item) { return item.is_for(model_id) == item.is_for(other_id); });
}

int get_profile_model(int product_type)
{
    const bool is_qir_headset =
        is_like(product_type, {qir_max_air}) && !is_like(product_type, {qir_max_air_dock});
    return is_qir_headset || is_like(product_type, {ixu_air_headset}) ? get_partner(product_type)
                                                                      : product_type;
}

const profile_layout *find_profile_layout(int product_type)
{
    return find_row(layouts, &profile_layout::ids, get_profile_model(product_type));
}

bool keeps_stored_profiles(int product_type)
{
    const profile_layout *layout = find_profile_layout(product_type);
    return layout && layout->keeps_stored;
}

bool has_fixed_profiles(int product_type)
{
    const profile_layout *layout = find_profile_layout(product_type);
    return layout && layout->has_fixed_number;
}

bool offers_duplicates(int product_type)
{
    const profile_layout *layout = find_profile_layout(product_type);
    return !layout || layout->offers_duplicates;
}
