#include "products/keyboards/mini_air_model.h"

#include "foundation/product_types.h"

namespace mini_air
{
namespace
{
constexpr int right_alt = 114, menu = 117, right_ctrl = 118, tab = 45, esc = 1;

// clang-format off
const QMap<int, int> flip_shift_keys = { // by wire
    {10, 46}, {11, 47}, {12, 68}, {13, 87}, {20, 48}, {21, 69}, {27, 49}, {28, 70}, {35, 50}, {36, 72},
    {37, 71}, {38, 91}, {43, 51}, {44, 52}, {45, 73}, {47, 111}, {51, 53}, {52, 74}, {53, 75}, {61, 76},
    {69, 77}, {77, 78}, {84, 79}};

const QVector<int> function_key_list = {
    23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 59, tab, 54, 55,
    56, 38, 39, 92, 93, 94, 95, 96, -1, 61, right_ctrl, -1, 88, 89, 90, -1};

const QVector<int> keys_by_led = {
    1, 23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 36, 59,
    45, 46, 47, 48, 49, 50, 51, 52, 53, 54, 55, 56, 57, 58, 38,
    67, 68, 69, 70, 71, 72, 73, 74, 75, 76, 77, 78, 79, 80, 39,
    86, 87, 88, 89, 90, 91, 92, 93, 94, 95, 96, 97, 99, 100, 61,
    106, 107, 108, 98, 35, 109, 111, 112, 115, 114, 116, 118, 119, 120, 121};

const struct {
    quint16 function;
    quint16 code;
    int count = 1; // of functions that follow each other in both
} firmware_codes[] = {
    {0x0202, 0x0101, 2}, {0x0302, 0x00B1}, {0x0303, 0x00B0}, {0x0304, 0x00B3}, {0x0305, 0x00B2},
    {0x0306, 0x00B5}, {0x0307, 0x00B9, 2}, {0x0309, 0x00C1}, {0x030A, 0x0137}, {0x030B, 0x00C0},
    {0x030C, 0x00C4, 2}, {0x030E, 0x1017}, {0x030F, 0x1011}, {0x0310, 0x00CF}, {0x0311, 0x00C7},
    {0x0312, 0x00BF}, {0x0313, 0x00C1, 3}, {0x0501, 0x00A8, 3},
    {0x0801, 0x00E9}, {0x0802, 0x00E9}, {0x0803, 0x00F5}, {0x0804, 0x00FA, 5}, {0x0809, 0x00ED, 2},
    {0x080B, 0x00F1}, {0x080E, 0x00F6, 2},
    {0x0B02, 0x0131}, {0x0B03, 0x0150, 2}, {0x0B05, 0x0133, 3}, {0x0B08, 0x0130}, {0x0B09, 0x0136},
    {0x0B0B, 0x0138, 8}, {0x0B23, 0x0110, 4}, {0x0B27, 0x0117, 17}, {0x0C39, 0x0039},
    {0x0D01, 0x00FA, 5}, {0x0D06, 0x00E9}, {0x0D07, 0x0131}, {0x0D08, 0x0130}, {0x0D09, 0x00B5},
    {0x0D0A, 0x00B0, 2}, {0x0D0C, 0x00B3}, {0x0D0D, 0x00B9, 2}, {0x0D0F, 0x00ED, 2}, {0x0D11, 0x0153, 2},
    {0x0D14, 0x0155, 2}, {0x0D17, 0x0157, 4}, {0x0D1B, 0x0156}, {0x0D1D, 0x0157}};
// clang-format on

// On the Japanese keyboard FN stands in the place of the right Alt key, and the menu key in that of FN.
int in_place_of(int key, int region)
{
    return region != japan ? key : key == right_alt ? key_id::fn : key == key_id::fn ? menu : key;
}

int as_elsewhere(int key, int region)
{
    return region != japan ? key : key == key_id::fn ? right_alt : key == menu ? key_id::fn : key;
}

const QMap<int, int> &scan_indices()
{
    static const QMap<int, int> indices = [] {
        QMap<int, int> all = {{22, 1}, {23, 41}, {35, 16}, {key_id::caps_lock, 17}, {88, 26}, {100, 32},
            {111, 36}, {right_alt, 38}, {115, 77}, {key_id::fn, 78}, {119, 79}, {120, 40}, {121, 80}};
        int next = 0;
        for (const int key : keys_by_led)
            for (; !all.contains(key); ++next)
                if (!all.key(next))
                    all[key] = next;
        return all;
    }();
    return indices;
}

// Esc shares its wire with X here, and stands on one that no keyboard has.
const QMap<int, int> &keys_by_wire()
{
    static const QMap<int, int> wires = [] {
        QMap<int, int> all = {{0, 88}, {1, 89}, {2, 90}, {3, 23}, {4, tab}, {5, key_id::caps_lock}, {8, 86},
            {wire_count - 1, esc}};
        all.insert(flip_shift_keys);
        for (const int key : keys_by_led + QVector{menu})
            if (!all.values().contains(key))
                all[keyboard_key(key).wire] = key;
        return all;
    }();
    return wires;
}

quint16 factory_with_fn(int key)
{
    static const QMap<int, quint16> functions = {{tab, 0x0D06}, {39, 0x0D0F}, {61, 0x0D10}, {92, 0x0D15},
        {93, 0x0D17}, {94, 0x0D09}, {95, 0x0D0E}, {96, 0x0D0D}, {88, 0x0D0B}, {89, 0x0D0C}, {90, 0x0D0A}};
    static const QMap<int, int> missing_keys = {{59, 37}, {38, 60}, {54, 14}, {55, 15}, {56, 16}};
    constexpr int from_digit_to_f_key = -21;
    return functions.value(
        key, function_code::key | keyboard_key(missing_keys.value(key, key + from_digit_to_f_key)).usage);
}

bool is_offered(const function_row &row)
{
    constexpr quint16 without_code[] = {function_code::hotkey, function_code::program, 0x0B0A, 0x0D16};
    constexpr quint16 for_knobs[] = {0x0809, 0x080A};
    if (std::ranges::count(for_knobs, row.code))
        return false;
    return firmware_code(row.code) || std::ranges::count(without_code, row.code)
        || function_code::type_of(row.code) == function_code::key || row.code >= function_code::edit_timers
        || row.group == function_group::partners;
}

// Only the Flip-Shift key acts on other devices, and it does nothing else.
bool suits_flip_shift_key(quint16 code)
{
    return code == function_code::flip_shift || kind_of(code) == function_kind::partner;
}

bool suits_other_keys(quint16 code)
{
    return !suits_flip_shift_key(code);
}

key_table make_key_table()
{
    key_table table = {
        .coding = key_table::words, .functions = functions_where(is_offered), .key_map = key_map};
    for (const auto &[wire, key] : keys_by_wire().toStdMap())
        if (key != key_id::fn)
            table.keys.push_back({.id = key, .usage_at = first_word_at + wire, .takes = suits_other_keys});

    const auto row = [&table](
                         int key) -> key_row & { return *std::ranges::find(table.keys, key, &key_row::id); };
    const auto entry = [](int key, record in, int word, key_group_id group, int factory) {
        return key_entry{.record = in,
            .at = first_word_at + 4 * word,
            .slot = key,
            .factory = {quint16(factory)},
            .takes_macro = in == flip_shift,
            .group = group};
    };
    for (const auto &[wire, key] : flip_shift_keys.toStdMap())
        row(key).second = entry(key, flip_shift, wire, shifted, function_code::none);
    for (int word = 0; word < function_key_count; ++word) {
        const int key = function_key_list[word];
        if (key < 0 || key == right_ctrl)
            continue;
        if (key != tab)
            row(key).primary =
                entry(key, function_keys, word, alone, function_code::key | keyboard_key(key).usage);
        row(key).second = entry(key, function_keys, function_key_count + word, shifted, factory_with_fn(key));
        row(key).second->takes_smart_function = true;
        row(key).second_is_fn = true;
    }
    key_row &caps = row(key_id::caps_lock);
    caps.primary = entry(key_id::caps_lock, caps_lock, 0, alone, function_code::flip_shift);
    caps.primary->at = 3;
    caps.takes = suits_flip_shift_key;
    return table;
}
} // namespace

key_layout layout(int region)
{
    key_layout keys = keyboard_layout({.size = keyboard_size::mini},
        region == 0           ? keyboard_standard::ansi
            : region == japan ? keyboard_standard::jis
                              : keyboard_standard::iso);
    for (layout_key &key : keys.keys)
        if (const int id = in_place_of(key.id, region); id != key.id) {
            const QRectF place = key.place;
            key = keyboard_key(id);
            key.place = place;
        }
    return keys;
}

key_cells cells(int region)
{
    key_cells all;
    for (const auto &[key, cell] : find_pro_keyboard_model(product::kaldor2_mini)->cells.toStdMap())
        all[in_place_of(key, region)] = cell;
    if (region == japan)
        all.insert({{98, {13, 3}}, {115, {10, 4}}});
    return all;
}

const pro_keyboard_model &model()
{
    static const pro_keyboard_model shared = [] {
        pro_keyboard_model made = {
            .type = product::kaldor2_mini_air, .tag = "[mini_air]", .keys = make_key_table()};
        for (int slot = 0; slot < strip_led_count; ++slot)
            made.smart_keys.append(keys_of_strip().value(slot));
        return made;
    }();
    return shared;
}

const key_table &keys()
{
    return model().keys;
}

int scan_index(int key, int region)
{
    return scan_indices().value(as_elsewhere(key, region), -1);
}

int key_of_scan_index(int index, int region)
{
    return in_place_of(scan_indices().key(index, -1), region);
}

int key_of_wire(int wire)
{
    return keys_by_wire().value(wire, -1);
}

int key_of_function_word(int word)
{
    return function_key_list[word % function_key_count];
}

int led_of_key(int key, int region)
{
    return key == 115 && region != japan ? -1 : keys_by_led.indexOf(as_elsewhere(key, region));
}

const QMap<int, int> &keys_of_strip()
{
    static const QMap<int, int> keys = {{1, 23}, {2, 24}, {3, 25}, {4, 26}, {5, 27}, {6, 28}, {7, 29},
        {8, 30}, {9, 31}, {10, 32}, {11, 33}, {12, 34}, {profile_slot, tab}, {19, 91}, {20, 92}, {21, 93},
        {22, 94}, {23, 95}, {24, 96}, {25, 88}, {26, 89}, {27, 90}};
    return keys;
}

const QMap<int, int> &color_places()
{
    static const QMap<int, int> places = [] {
        QMap<int, int> all;
        for (const int key : keys_by_led + QVector{menu})
            all.insert(key, colors_at + 3 * all.size());
        return all;
    }();
    return places;
}

quint16 firmware_code(quint16 function)
{
    for (const auto &[first, code, count] : firmware_codes)
        if (function >= first && function < first + count)
            return quint16(code + function - first);
    return 0;
}
} // namespace mini_air
