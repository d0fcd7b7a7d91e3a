#include "products/keyboards/pro_keyboard_model.h"

#include "foundation/product_types.h"
#include "products/keyboards/keyboard_keys.h"

#include <set>

namespace
{
using model = pro_keyboard_model;

QVector<int> keys_of_all_countries(const keyboard_form &form)
{
    std::set<int> ids;
    for (const auto standard : {keyboard_standard::ansi, keyboard_standard::iso, keyboard_standard::jis})
        for (const layout_key &key : keyboard_layout(form, standard).keys)
            if (key.wire >= 0)
                ids.insert(key.id);
    return {ids.begin(), ids.end()};
}

// The function keys stand in their record alone, then together with FN. The keys above the arrows are among
// them on a small keyboard, and the macro keys of a large one. A key's slot is its id.
key_table make_key_table(const model &keyboard)
{
    using namespace key_zones;
    enum group { alone = 1, shifted = 2 };
    key_table table = {.coding = key_table::words,
        .functions = functions_where(
            [](const function_row &row) { return row.keyboard_byte && !needs_knob(row.code); }),
        .key_map = model::key_map};
    for (const int id : keyboard.leds)
        table.keys.push_back({.id = id, .usage_at = 3 + keyboard_key(id).wire, .takes = [](quint16 code) {
                                  return code != function_code::fn;
                              }});

    const auto put = [&table](
                         int id, model::record record, int index, group layer, int factory) -> key_row & {
        key_row &key = *std::ranges::find(table.keys, id, &key_row::id);
        (layer == alone ? key.primary : key.second) = {.record = record,
            .at = 3 + 4 * index,
            .slot = id,
            .factory = {quint16(factory)},
            .takes_macro = record == model::flip_shift || record == model::macro_keys,
            .group = layer};
        return key;
    };
    const auto as_printed = [](int id) { return function_code::key | keyboard_key(id).usage; };

    put(key_id::caps_lock, model::caps_lock, 0, alone, function_code::flip_shift);
    const QVector<int> with_fn = keyboard.is_small() ? upper_row + above_arrows + up_and_down : upper_row;
    for (int index = 0; index < with_fn.size(); ++index) {
        put(with_fn[index], model::function_keys, index, alone, as_printed(with_fn[index]));
        put(with_fn[index], model::function_keys, with_fn.size() + index, shifted,
            factory_function_with_fn(index))
            .second_is_fn = true;
    }
    for (int index = 0; index < flip_zone.size(); ++index)
        put(flip_zone[index], model::flip_shift, index, shifted, function_code::none);
    for (int index = 0; !keyboard.is_small() && index < above_arrows.size(); ++index)
        put(above_arrows[index], model::macro_keys, index, alone, as_printed(above_arrows[index]));
    std::erase_if(table.keys, [](const key_row &key) { return key.id == key_id::fn; }); // it stays what it is
    return table;
}

constexpr model::table table(const char *part, int selector, quint8 report, int size)
{
    return {part, selector,
        {.report = report, .size = size, .sum_at = size - 2, .profile_at = size > 255 ? 3 : 2}};
}

model kaldor_pro()
{
    return {.type = product::kaldor_pro,
        .form = {.has_knobs = true},
        .tables = {table("key_map", 0xA1, 6, 134), table("caps_lock", 0xA2, 7, 11),
            table("function_keys", 0xA3, 10, 125), table("flip_shift", 0xA5, 12, 85),
            table("backlight", 0xB0, 17, 371), table("macro_keys", 0xA4, 11, 45)},
        .frame_size = 384,
        .brightness_step = 5};
}

model kaldor_tkl_pro(int type)
{
    model small = kaldor_pro();
    small.type = type;
    small.form.size = keyboard_size::tenkeyless;
    small.tables[model::function_keys] = table("function_keys", 0xA3, 10, 189);
    small.tables[model::backlight] = table("backlight", 0xB0, 17, 299);
    small.tables[model::macro_keys] = {};
    small.frame_size = 308;
    small.brightness_step = 65;
    return small;
}
} // namespace

const pro_keyboard_model *find_pro_keyboard_model(int product_type)
{
    static const std::vector<model> models = [] {
        std::vector rows = {
            kaldor_pro(), kaldor_tkl_pro(product::kaldor_tkl_pro), kaldor_tkl_pro(product::kaldor_tkl_pro_2)};
        for (model &row : rows) {
            row.leds = keys_of_all_countries(row.form);
            row.keys = make_key_table(row);
        }
        return rows;
    }();
    const auto found = std::ranges::find(models, product_type, &model::type);
    return found == models.end() ? nullptr : &*found;
}
