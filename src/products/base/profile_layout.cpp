#include "products/base/profile_layout.h"

#include "foundation/product_types.h"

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

profile_item not_cloned(profile_item item)
{
    item.is_cloned = false;
    return item;
}

profile_item only_for(std::vector<int> models, profile_item item)
{
    item.only_for = std::move(models);
    return item;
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

const profile_item sounds = record(2);
const profile_item timers = map(record(11));
const profile_item favorites = list(record(4));
const profile_item partner_keys = map(record(75));
const profile_item mouse_common = record(4, {{1, 6}, {2, 6}, {3, 6}});
const profile_item colors = record(35);
const profile_item old_colors = record(48);

const profile_item macros = list(report(14, 2002));
const profile_item mouse_macros = list(report(8, 1043));
const profile_item keyboard_macros = list(report(8, 1044));

const profile_item gradient = record(2424, {{16, 255}, {20, 5}});
const items led_settings = {map(list(record(15)))};
const items key_functions = {map(map(text)), map(map(record(75))), map(map(record(11)))};

// What stands in front, by the generation of the device.
const items head = {data, programs, sounds};
const items mouse_head =
    head + items{timers, not_cloned(favorites), picture, map(text), partner_keys, mouse_common};
const items keyboard_head = {data, programs, not_cloned(map(text)), sounds, timers, not_cloned(favorites),
    picture, not_cloned(partner_keys)};
const items new_keyboard_head = head + items{picture, not_cloned(record(5))};

const profile_item f_keys = report(7, 95);
const profile_item m_keys = report(8, 35);
const profile_item t_keys = report(9, 23);
const profile_item caps_lock = report(10, 8);
const profile_item flip_keys = report(11, 294);
const profile_item report_12 = not_cloned(report(12, 6));
const profile_item custom_keys =
    list(list(record(534, {{4, 255}, {5, 255}, {6, 255}, {7, 255}, {12, 1}, {13, 1}, {18, 2}})));
const profile_item new_caps_lock = report(7, 11, {{5, 11}, {6, 10}});

const profile_layout layouts[] = {
    // First-generation mice
    {{brel_black, brel_white},
        mouse_head + items{report(7, 123), report(6, 33), report(10, 30), old_colors, macros}},
    {{halm_black, halm_gray, halm_white},
        mouse_head + items{report(7, 75), report(6, 28), old_colors, macros}},
    {{vask_emp}, mouse_head + items{report(7, 71), report(6, 41), old_colors, macros, report(15, 6)}},
    {{ostra, ostra_stand}, mouse_head + items{report(7, 99), report(6, 35), old_colors, macros}},
    {{vask_nuvo_vizor}, mouse_head + items{report(7, 59), report(6, 35), old_colors, macros, report(15, 6)}},
    {{vask_orva, vask_orva_16k},
        mouse_head
            + items{report(7, 77), only_for({vask_orva}, report(6, 105)),
                only_for({vask_orva_16k}, report(6, 126)), report(15, 6), macros, record(1)}},
    {{halm_orva_black, halm_orva_gray, halm_orva_white},
        mouse_head + items{report(7, 75), report(6, 37, {{14, 0x33}}), colors, macros}},
    {{melo_100, melo_120}, mouse_head + items{report(7, 69), report(6, 63), colors, mouse_macros}, false,
        melo_120},
    {{rt100, rt200}, mouse_head + items{report(7, 69), report(6, 63), colors, mouse_macros}},

    // Second-generation mice
    {{vask_nuvo_ultra, vask_nuvo_ultra_icafe},
        mouse_head + items{report(7, 77), report(6, 63), colors, mouse_macros}},
    {{vask_xp}, mouse_head + items{report(7, 125), report(6, 174), colors, mouse_macros}},
    {{vask_pro}, mouse_head + items{report(7, 69), report(6, 69), colors, mouse_macros}},
    {{vask_air}, mouse_head + items{report(7, 77), report(6, 22), mouse_macros}},
    {{vask_pro_air, vask_pro_dongle},
        head
            + items{timers, favorites, picture, map(text), partner_keys, mouse_common, record(65), record(42),
                colors, macros}},
    {{melo_200, melo_200_dongle},
        head
            + items{timers, picture, map(text), partner_keys, mouse_common, record(65), record(33), colors,
                macros}},
    {{nuvo_sel},
        mouse_head
            + items{record(64, {{0, 0x51}, {1, 7}, {2, 0x26}}), record(64, {{0, 0x51}, {1, 7}, {2, 0x26}}),
                record(64, {{0, 0x51}, {1, 6}, {2, 0x2E}, {21, 9}}), colors}},
    {{nuvo_air, nuvo_air_dongle},
        head
            + items{timers, favorites, picture, map(text), partner_keys, mouse_common, record(64), record(28),
                colors, mouse_macros}},

    // Radio mice and their dock
    {{zinth_pro_air, zinth_pro_air_dongle}, mouse_head + items{report(7, 69), report(6, 63), colors, macros}},
    {{vask_xp_air, vask_xp_air_dongle},
        mouse_head + items{report(7, 125), report(6, 78), colors, byte, byte, byte, macros, record(3)}},
    {{vask_xp_air_dock},
        head
            + items{timers, not_cloned(favorites), picture, map(text), partner_keys,
                record(39,
                    {{0, 2}, {2, 9}, {3, 18}, {4, 250}, {6, 255}, {9, 255}, {10, 9}, {11, 18}, {12, 250},
                        {14, 255}, {15, 125}, {17, 255}, {18, 9}, {19, 18}, {20, 250}, {22, 255}, {23, 255},
                        {25, 255}, {26, 9}, {27, 18}, {28, 250}, {30, 125}, {31, 255}, {33, 255}}),
                colors}},

    // First-generation keyboards
    {{fenk_mk_fx},
        keyboard_head
            + items{report(6, 125), f_keys, m_keys, t_keys, caps_lock, flip_keys, report_12, macros,
                record(1), report(13, 32), report(23, 239), custom_keys,
                record(508, {{4, 3}, {12, 1}, {16, 60}, {20, 3}})}},
    {{marqen},
        keyboard_head
            + items{f_keys, m_keys, t_keys, caps_lock, flip_keys, report_12, macros, record(1), record(5),
                report(6, 149), report(16, 36), custom_keys, record(5, {{0, 20}, {4, 2}})}},
    {{lidu_membrane},
        keyboard_head
            + items{f_keys, flip_keys, report_12, macros, record(1), record(5), caps_lock, report(6, 149),
                report(13, 160), record(4, {{0, 20}})}},
    {{lidu_mechanical},
        keyboard_head
            + items{f_keys, flip_keys, report_12, macros, record(1), record(5), caps_lock, report(6, 149),
                report(13, 160), record(8, {{0, 20}, {4, 3}}), custom_keys, record(1)}},
    {{pelto}, {data, record(3), record(9, {{1, 4}}), picture, record(480), macros, programs}},
    {{pelto_fx},
        {record(9, {{1, 8}}), record(9, {{1, 4}}), data, record(3), picture, record(378), macros, programs,
            record(9, {{1, 3}}), record(2570, {{514, 1}, {1028, 2}, {1542, 3}, {2056, 4}}), list(record(40)),
            list(record(40)), list(list(record(40))), list(byte)}},
    {{tavo_plus},
        keyboard_head
            + items{f_keys, m_keys, t_keys, caps_lock, flip_keys, report_12, macros, record(1), record(5),
                report(6, 149), report(13, 18)}},
    {{tavo_plus_force},
        keyboard_head
            + items{f_keys, m_keys, t_keys, caps_lock, flip_keys, report_12, macros, record(1), record(5),
                report(6, 149), report(16, 20), record(23, {{0, 29}, {2, 23}}), record(11, {{0, 20}, {6, 1}}),
                report(25, 103), list(record(326, {{240, 1}}))}},

    // Second-generation keyboards
    {{vambo},
        keyboard_head
            + items{f_keys, m_keys, caps_lock, flip_keys, macros, record(1), record(5), report(6, 149),
                report(13, 58), record(90)}},
    {{vambo_orva},
        keyboard_head
            + items{f_keys, m_keys, caps_lock, flip_keys, macros, record(1), record(5), report(6, 149),
                report(13, 58), list(record(7)), record(90)}},
    {{kaldor},
        keyboard_head
            + items{f_keys, caps_lock, flip_keys, macros, record(1), record(5), report(6, 133), record(90),
                report(13, 156, {{6, 5}, {11, 255}})}},
    {{kaldor_100_orva, kaldor_orva, kaldor_tkl},
        keyboard_head
            + items{f_keys, caps_lock, flip_keys, macros, record(1), record(5), report(6, 133), record(90),
                record(443, {{0, 13}, {1, 1}, {2, 187}, {6, 5}, {7, 255}}), map(list(record(15))),
                map(gradient), only_for({kaldor_tkl}, report(7, 143))}},
    {{kaldor_tkl_pro, kaldor_pro, kaldor_tkl_pro_2},
        new_keyboard_head + items{report(6, 134)} + key_functions
            + items{map(list(record(15))), map(gradient), new_caps_lock, report(12, 85), keyboard_macros,
                only_for({kaldor_tkl_pro, kaldor_tkl_pro_2}, report(10, 189)),
                only_for({kaldor_tkl_pro, kaldor_tkl_pro_2}, report(17, 299, {{4, 9}, {5, 6}, {6, 255}})),
                only_for({kaldor_pro}, report(10, 125)),
                only_for({kaldor_pro}, report(17, 371, {{4, 9}, {5, 6}, {6, 255}})),
                only_for({kaldor_pro}, report(11, 45))},
        false, 0, true},
    {{solen},
        new_keyboard_head + items{report(6, 150)} + key_functions
            + items{map(list(record(15))), new_caps_lock, report(12, 85), report(10, 157),
                report(17, 26, {{3, 9}, {4, 6}, {5, 69}})}},
    {{teskor},
        new_keyboard_head + items{report(6, 134)} + key_functions
            + items{map(list(record(15))), map(gradient), new_caps_lock, report(12, 85), report(10, 157),
                report(17, 365, {{4, 9}, {5, 6}, {6, 255}})}},

    // Third-generation keyboards
    {{kaldor2_max},
        head + items{picture, record(5), report(6, 134)} + key_functions
            + items{map(list(record(15))), map(gradient), report(7, 14, {{5, 11}, {6, 10}}), report(12, 518),
                keyboard_macros, report(10, 181), report(17, 542, {{4, 9}, {5, 6}, {6, 255}}), report(11, 53),
                record(2)},
        true},
    {{kaldor2_mini},
        head + items{picture, record(5), report(6, 134)} + key_functions
            + items{map(list(record(15))), map(gradient), new_caps_lock, report(12, 518), keyboard_macros,
                report(10, 262), report(17, 332, {{4, 9}, {5, 6}, {6, 69}}), report(20, 112), report(22, 123),
                record(2)},
        true},
    {{kaldor2_mk},
        new_keyboard_head + items{report(6, 134)} + key_functions
            + items{map(list(record(15))), map(gradient), new_caps_lock, report(12, 89), keyboard_macros,
                report(10, 189), report(17, 377, {{4, 9}, {5, 6}, {6, 255}}), report(11, 53), record(2)},
        true},
    {{kaldor2_mini_air, kaldor2_mini_air_dongle},
        new_keyboard_head + items{report(6, 134)} + key_functions
            + items{map(list(record(15))), map(gradient), new_caps_lock, report(12, 518), list(macros),
                report(10, 262), record(333, {{0, 17}, {1, 0x4C}, {2, 1}, {4, 1}, {5, 5}, {6, 69}, {7, 255}}),
                report(20, 112), report(22, 123), record(2)}},
    {{solen_mini},
        new_keyboard_head + items{report(6, 150)} + key_functions
            + items{map(list(record(15))), new_caps_lock, report(12, 61), report(10, 294),
                report(17, 26, {{3, 9}, {4, 6}, {5, 69}}), macros}},

    // Headsets, microphone, lit mouse pads
    {{tobu_orva, ixu_usb, hb300_headset}, {data, record(181), programs, picture}, false, 0, true},
    {{qir_max_air_dock, qir_pro_air_dongle},
        {data, programs, picture,
            record(65,
                {{1, 0xFE}, {2, 1}, {8, 2}, {9, 3}, {11, 255}, {12, 255}, {13, 255}, {14, 255}, {15, 255},
                    {16, 255}, {17, 255}, {18, 255}, {19, 255}, {20, 255}, {21, 255}, {22, 255}, {23, 255},
                    {24, 255}, {25, 255}, {26, 255}, {27, 255}, {28, 255}, {29, 255}, {30, 255}}),
            record(80), record(35), record(11), record(13), record(19), record(10), record(348)},
        false, 0, true},
    {{wicka_microphone},
        {data, programs, not_cloned(list(record(4))), picture, record(14), not_cloned(colors)}},
    {{orva_pad, orva_pad_wide},
        {data, programs, picture, record(19), list(record(15)), record(4, {{0, 4}}), record(19, {{0, 2}}),
            map(gradient)}},
};
} // namespace

const profile_layout *find_profile_layout(int model_id)
{
    const auto *found =
        std::find_if(std::begin(layouts), std::end(layouts), [model_id](const profile_layout &layout) {
            return std::find(layout.ids.begin(), layout.ids.end(), model_id) != layout.ids.end();
        });
    return found == std::end(layouts) ? nullptr : found;
}
