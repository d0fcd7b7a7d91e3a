#include "foundation/product_types.h"
#include "products/keyboards/keyboard_keys.h"
#include "products/keyboards/pro_keyboard_model.h"

namespace
{
using model = pro_keyboard_model;
using namespace key_zones;

constexpr int smart_slot_count = 30;
constexpr quint16 brighter = 0x080E, darker = 0x080F, next_effect = 0x080B, lock_super = 0x0F04;

QVector<int> ids(int first, int last)
{
    QVector<int> all;
    for (int id = first; id <= last; ++id)
        all.append(id);
    return all;
}

// A record of 518 bytes has a word for each wire.
QVector<int> by_wire(const QVector<int> &keys)
{
    QVector<int> zone(128);
    for (const int id : keys)
        zone[keyboard_key(id).wire] = id;
    return zone;
}

QVector<int> leds_of_full_size()
{
    const QVector<int> first = {45, 67, 1, 22}, unlit = {20, 21, 44, 66, 85, 105};
    QVector<int> leds = first;
    for (const int id : ids(1, key_id::last_numbered))
        if (!first.contains(id) && !unlit.contains(id))
            leds.append(id);
    return leds;
}

model kaldor2_mk()
{
    model mk = {.type = product::kaldor2_mk,
        .kaldor2 = model::kaldor2_mk,
        .form = {.has_knobs = true},
        .tables = {model::summed("key_map", 0xA1, 6, 134), model::summed("caps_lock", 0xA2, 7, 11),
            model::summed("function_keys", 0xA3, 10, 189), model::summed("flip_shift", 0xA5, 12, 89),
            model::summed("backlight", 0xB0, 17, 377), model::summed("macro_keys", 0xA4, 11, 53)},
        .zones = {.flip_shift = flip_zone + QVector{111},
            .function_keys = upper_row + QVector{43, 65, 100, 119, 120, 121, 107, 118},
            .macro_keys = above_arrows,
            .with_fn = {{100, brighter}, {120, darker}, {121, next_effect}, {107, lock_super}},
            .doubles_macro_keys = true,
            .packs_macros = true},
        .macro_count = 33,
        .lighting_type = product::kaldor_100_orva,
        .mirror_list = -1,
        .leds = spread_leds(leds_of_full_size(), 122),
        .frame_size = 394,
        .has_color_state = true,
        .start_text = "Kaldor II start effect = %1"};
    for (int place = 0; place < upper_row.size(); ++place)
        mk.zones.with_fn[upper_row[place]] = factory_function_with_fn(place);
    return mk;
}

// Sixteen LEDs below the keys light the palm rest. They are wired from the right, with gaps.
void add_palm_rest(model &max)
{
    constexpr int first = 148, count = 16, wires = 27;
    QVector<int> wired(wires);
    for (int light = 0; light < count; ++light) {
        max.palm_lights.append(first + light);
        max.cells[first + light] = {1 + light * 22 / (count - 1), max.grid.height() - 1};
        wired[(count - 1 - light) * (wires - 1) / (count - 1)] = first + light;
    }
    max.leds += wired;
}

model kaldor2_max()
{
    model max = kaldor2_mk();
    max.type = product::kaldor2_max;
    max.kaldor2 = model::kaldor2_max;
    max.tables[model::caps_lock] = model::summed("caps_lock", 0xA2, 7, 14);
    max.tables[model::function_keys] = model::summed("function_keys", 0xA3, 10, 181);
    max.tables[model::flip_shift] = model::summed("flip_shift", 0xA5, 12, 518);
    max.tables[model::backlight] = model::summed("backlight", 0xB0, 17, 542);
    max.tables[model::smart_colors] = model::summed(nullptr, 0xB2, 22, 56);
    max.tables[model::smart_colors].setting = "keydeck_rgb_data";

    max.zones.flip_shift = by_wire(ids(22, 35) + ids(46, 58) + ids(68, 79) + ids(87, 98) + QVector{111});
    max.zones.function_keys.removeLast();
    max.zones.smart_count = upper_row.size();
    for (int place = 0; const int function : {1, 2, 3, 4, 7, 8, 9, 6, 19, 11, 12, 10, 14, 13})
        max.zones.with_fn[upper_row[place++]] = quint16(function_code::smart_key | function);
    max.zones.with_fn.remove(upper_row.last());
    max.zones.packs_macros = false;
    max.macro_count = 135;

    max.grid = {24, 7};
    max.smart_keys = {37, 7, 0, 59, 0, 12, 3, 8, 67, 38, 0, 13, 4, 9, 107, 39, 0, 14, 5, 10, 2, 61, 40, 15, 6,
        11, 0, 60, 0, 16};
    max.leds = leds_of_full_size();
    max.first_smart_led = max.leds.size();
    max.leds += QVector<int>(smart_slot_count);
    add_palm_rest(max);
    max.frame_size = 567;
    max.start_text = "Kaldor Pro start effect = %1";
    max.tag = "[max]";
    return max;
}

key_cells cells_of_mini()
{
    const QVector<int> rows[] = {
        QVector{0, 1} + ids(23, 36) + QVector{59},
        QVector{0} + ids(45, 58) + QVector{0, 38},
        QVector{0, 67, 0} + ids(68, 80) + QVector{39},
        QVector{0} + ids(86, 97) + QVector{0, 99, 100, 61},
        {0, 106, 107, 108, 109, 110, 0, 111, 0, 112, 0, 114, 116, 118, 119, 120, 121},
    };
    key_cells cells;
    for (int row = 0; row < int(std::size(rows)); ++row)
        for (int column = 0; column < rows[row].size(); ++column)
            if (rows[row][column])
                cells[rows[row][column]] = {column, row};
    return cells;
}

// The FN layer of the Mini supplies the keys that it lacks.
QMap<int, quint16> mini_with_fn()
{
    QMap<int, quint16> with_fn = {{45, 0x0D06}, {39, brighter}, {61, darker}, {97, next_effect}, {88, 0x0302},
        {89, 0x0304}, {90, 0x0303}, {94, 0x0306}, {95, 0x0308}, {96, 0x0307}, {107, 0x0F03}};
    QMap<int, int> missing = {{1, 22}, {59, 37}, {38, 60}, {54, 14}, {55, 15}, {56, 16}, {118, 117}};
    for (int place = 0; place < 12; ++place)
        missing[23 + place] = upper_row[place];
    for (const auto &[key, other] : missing.toStdMap())
        with_fn[key] = function_code::key | keyboard_key(other).usage;
    return with_fn;
}

model kaldor2_mini()
{
    model mini = {.type = product::kaldor2_mini,
        .kaldor2 = model::kaldor2_mini,
        .form = {.size = keyboard_size::mini},
        .standard =
            [](int region) {
                return region == 0 || region == 7 ? keyboard_standard::ansi : keyboard_standard::iso;
            },
        .tables = {model::summed("key_map", 0xA1, 6, 134), model::summed("caps_lock", 0xA2, 7, 11),
            model::summed("function_keys", 0xA3, 10, 262), model::summed("flip_shift", 0xA5, 12, 518),
            model::summed("backlight", 0xB0, 17, 332), model::table{},
            model::summed("smart_key_colors", 0xB2, 20, 112),
            model::table{"smart_keys", 0xB3, {.report = 22, .size = 123, .profile_at = 2}}},
        .zones = {.flip_shift = by_wire(ids(46, 53) + ids(68, 78) + QVector{58, 91, 92, 93, 111}),
            .function_keys = QVector{1} + ids(23, 34)
                + QVector{59, 38, 39, 61, 45, 54, 55, 56, 88, 89, 90, 94, 95, 96, 107, 118, 57, 87, 97},
            .with_fn = mini_with_fn(),
            .smart_count = 29},
        .first_level = 69,
        .lighting_type = product::kaldor2_mini,
        .grid = {17, 5},
        .cells = cells_of_mini(),
        .theme_keys = {1, 24, 27, 30, 33, 36},
        .mirror_list = -1,
        .frame_size = 345,
        .has_color_state = true,
        .start_text = "Kaldor II Mini start effect = %1",
        .tag = "[mini]",
        .smart_keys = {1, 27, 32, 54, 45, 90, 23, 28, 33, 55, 107, 94, 24, 29, 34, 56, 88, 95, 25, 30, 59, 38,
            89, 96, 26, 31, 39, 61, 67, 118}};
    mini.zones.flip_shift[31] = 109; // not on the wire that it has elsewhere
    mini.leds = mini.cells.keys().toVector() + QVector{98, 113, 115};
    mini.first_smart_led = mini.leds.size();
    mini.leds += QVector<int>(smart_slot_count);
    return mini;
}
} // namespace

std::vector<pro_keyboard_model> kaldor2_models()
{
    std::vector rows = {kaldor2_max(), kaldor2_mini(), kaldor2_mk()};
    for (model &row : rows)
        for (int record = 0;
             const char *name : {"game_mode_default_data", "caps_default_data", "fn_default_data",
                 "fs_zone_default_data", "backlit_default_data", "m_default_data"})
            if (model::table &table = row.tables[record++]; table.block.size)
                table.setting = name;
    return rows;
}
