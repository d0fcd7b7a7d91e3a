#include "products/keyboards/preset_layout.h"

#include "contracts/preset_effects.h"
#include "keys/keyboard_layout.h"
#include "lighting/key_effects/color_block.h"

using namespace preset_effect;

namespace
{
QVector<int> numbers(const char *list) // "1 3-5"
{
    QVector<int> found;
    for (const QByteArray &run : QByteArray(list).split(' '))
        for (int number = run.split('-').first().toInt(); number <= run.split('-').last().toInt(); ++number)
            found.append(number);
    return found;
}

QByteArray bytes(int size, std::initializer_list<std::pair<int, char>> values)
{
    QByteArray made(size, 0);
    for (const auto &[at, value] : values)
        made[at] = value;
    return made;
}

// The matrix knows the keys by what they type; some have numbers of its own there.
int fenk_light(int id)
{
    static const QMap<int, int> others = {
        {21, 0}, {44, 24}, {66, 48}, {85, 72}, {105, 96}, {35, 32}, {58, 56}, {98, 91}, {key_id::fn, 115}};
    const int usage = keyboard_key(id).usage;
    return others.value(id, usage ? key_matrix(1).led_for_usage(usage) : -1);
}

int lidu_light(int id)
{
    // clang-format off
    static const QMap<int, int> lights = {
        {1, 1}, {2, 0}, {3, 8}, {4, 16}, {5, 17}, {6, 24}, {7, 32}, {8, 40}, {9, 48}, {10, 49}, {11, 56}, {12, 64},
        {13, 72}, {14, 80}, {15, 88}, {16, 89},
        {22, 2}, {23, 9}, {24, 18}, {25, 19}, {26, 26}, {27, 33}, {28, 41}, {29, 43}, {30, 50}, {31, 57}, {32, 58},
        {33, 65}, {34, 73}, {35, 74}, {36, 81}, {37, 76}, {38, 78}, {39, 61},
        {45, 3}, {46, 10}, {47, 11}, {48, 20}, {49, 27}, {50, 35}, {51, 44}, {52, 51}, {53, 52}, {54, 59}, {55, 66},
        {56, 67}, {57, 75}, {58, 82}, {59, 31}, {60, 39}, {61, 42},
        {67, 5}, {68, 12}, {69, 21}, {70, 28}, {71, 29}, {72, 36}, {73, 45}, {74, 53}, {75, 60}, {76, 62}, {77, 68},
        {78, 77}, {79, 83}, {80, 84},
        {86, 4}, {87, 13}, {88, 15}, {89, 22}, {90, 23}, {91, 30}, {92, 37}, {93, 46}, {94, 54}, {95, 63}, {96, 69},
        {97, 79}, {98, 85}, {99, 90}, {100, 87},
        {106, 6}, {107, 7}, {108, 38}, {109, 94}, {111, 47}, {114, 55}, {116, 71}, {117, 91}, {118, 92}, {119, 86},
        {120, 93}, {121, 95},
    };
    // clang-format on
    return lights.value(id, -1);
}

int only_light(int)
{
    return 0;
}

int marqen_light(int id)
{
    const int housing = id - key_id::first_housing_light;
    return housing < 0 ? 0 : housing < 4 ? 1 + housing : -1;
}

QMap<int, int> simple_effects_and(const QMap<int, int> &more)
{
    QMap<int, int> effects = {{off, 0}, {fully_lit, 1}, {blinking, 2}, {breathing, 3}, {heartbeat, 4}};
    effects.insert(more);
    return effects;
}
} // namespace

QColor fenk_colors::of_key(const QByteArray &backlight, const QByteArray &key_colors, int light)
{
    const int number = quint8(backlight[number_at]);
    return number < for_each_key ? stored_color(number) : color_in_block(key_colors.mid(block_at), light);
}

preset_layout preset_layouts::fenk()
{
    return {
        .lights = 120,
        .style = key_style::colored_keys,
        .light_of_key = fenk_light,
        .effects = simple_effects_and({{equalizer, 5}, {ripple, 6}, {wave, 7}, {heat_map, 8}, {fade, 10}}),
        .by_suite = {5, 6, 7, 8, 10},
        .effect_at = 7,
        .speed_at = 9,
        .level_at = 3,
        .flow_at = 8,
        .custom_at = 10,
        .has_custom_keys = true,
        .zones = {{"ALL", {}}, {"WASD", {49, 61, 62, 73}}, {"QWER", {37, 38, 49, 50}},
            {"NUMPAD", numbers("10-11 22-23 34-35 46-47 58-59 70-71 82-83 94-95 106-107")},
            {"F KEYS", numbers("1-9 14-17 20-21 33")}, {"M KEYS", {0, 24, 48, 72, 96}},
            {"MAIN BLOCK", numbers("12-13 18-19 25-32 36-45 49-57 60-69 73-81 84-93 97-103 105 108-115")},
            {"ARROW KEYS", {104, 116, 117, 118}}},
        .first_sub_settings = bytes(508, {{4, 3}, {12, 1}, {16, 60}, {20, 3}}),
        .heat_rate_at = 16,
        .heats_all_at = 12,
        .ring_width_at = 4,
        .sound_colors_at = 20,
    };
}

preset_layout preset_layouts::lidu_membrane()
{
    return {
        .lights = 1,
        .style = key_style::white_keys,
        .light_of_key = only_light,
        .effects = simple_effects_and({{heat_map, 6}}),
        .by_suite = {6},
        .effect_at = 4,
        .speed_at = 5,
        .slowest = 0,
        .level_at = 11,
        .custom_at = 10,
        .first_sub_settings = bytes(4, {{0, 20}}),
        .heat_rate_at = 0,
    };
}

preset_layout preset_layouts::lidu_mechanical()
{
    preset_layout layout = lidu_membrane();
    layout.lights = 96;
    layout.light_of_key = lidu_light;
    layout.effects.insert({{wave, 5}, {ripple, 7}});
    layout.by_suite = {6, 7};
    layout.has_custom_keys = true;
    layout.zones = {{"ALL", {}}, {"WASD", {11, 12, 21, 28}}, {"QWER", {10, 11, 20, 27}},
        {"F KEYS", {0, 8, 16, 17, 24, 32, 40, 48, 49, 56, 64, 72}},
        {"MAIN BLOCK",
            numbers("2-7 9-13 15 18-23 26-30 33 35-38 41 43-47 50-55 57-60 62-63 65-69 71 73-75 77 79 81-85 "
                    "90-92 94")},
        {"ARROW KEYS", {86, 87, 93, 95}}};
    layout.first_sub_settings = bytes(8, {{0, 20}, {4, 3}});
    return layout;
}

// Effect 3 hands its light to the suite, which then waits: its own breathing has another number.
preset_layout preset_layouts::marqen()
{
    return {
        .lights = 5,
        .light_of_key = marqen_light,
        .effects = simple_effects_and({{breathing, 5}, {wave, 7}, {heat_map, 8}}),
        .by_suite = {3, 8},
        .effect_at = 4,
        .speed_at = 5,
        .level_at = 31,
        .colors_at = 6,
        .custom_at = 3,
        .has_custom_keys = true,
        .zones = {{"ALL", {}}, {"HOUSING TOP LEFT", {1}}, {"HOUSING BOTTOM LEFT", {2}},
            {"HOUSING TOP RIGHT", {3}}, {"HOUSING BOTTOM RIGHT", {4}}, {"KEYS", {0}}},
        .first_sub_settings = bytes(5, {{0, 20}, {4, 2}}),
        .heat_rate_at = 0,
    };
}

preset_layout preset_layouts::tavo_plus()
{
    return {.light_of_key = only_light,
        .effects = simple_effects_and({}),
        .effect_at = 4,
        .speed_at = 5,
        .level_at = 6};
}

preset_layout preset_layouts::tavo_plus_force()
{
    preset_layout layout = marqen();
    layout.lights = 1;
    layout.light_of_key = only_light;
    layout.level_at = 15;
    layout.has_custom_keys = false;
    layout.zones.clear();
    layout.first_sub_settings = bytes(11, {{0, 20}, {6, 1}});
    return layout;
}
