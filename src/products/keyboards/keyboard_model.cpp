#include "products/keyboards/keyboard_model.h"

#include "foundation/product_types.h"

#include <algorithm>

namespace
{
constexpr int first_short_key_at = 3;

std::vector<keyboard_item> exchange_with(std::initializer_list<keyboard_item> more)
{
    std::vector<keyboard_item> items = usual_keyboard_exchange();
    items.insert(items.end(), more);
    return items;
}

keyboard_model vambo(int type)
{
    using namespace keyboard_tables;
    return {
        .type = type,
        .form = {.has_dial = true, .has_macro_keys = true},
        .tables = {function_keys(0xA1), macro_keys(0xA2), thumb_keys(), caps_lock(0xA4),
            short_flip_shift(0xA5),
            {.item = keyboard_item::key_map,
                .setting = "key_mapping_data",
                .part = "key_map",
                .block = {.report = 6, .size = 149, .sum_at = 147, .selector = 0xA0}},
            extension(2, {.report = 9, .size = 11, .sum_at = 9, .selector = 0xA3, .profile_at = 2}),
            {.item = keyboard_item::backlight,
                .setting = "backlight_setting",
                .part = "backlight",
                .block = {.report = 13, .size = 58, .sum_at = 56, .selector = 0xB1}}},
        .knows_driver = true,
        .is_synced = true,
        .tells_flip_shift_lock = true,
        .light = {.effect_at = 4, .speed_at = 5, .level_at = 11},
    };
}

keyboard_model kaldor(int type, const char *first_settings)
{
    using namespace keyboard_tables;
    return {
        .type = type,
        .form = {.has_knobs = true},
        .tables = {function_keys(), macro_keys(), thumb_keys(), caps_lock(), short_flip_shift(),
            {.item = keyboard_item::key_map,
                .setting = "key_mapping_data",
                .part = "key_map",
                .block = {.report = 6, .size = 133, .sum_at = 131, .profile_at = 2}},
            extension(12, {.report = 9, .size = 43, .sum_at = 41, .profile_at = 2}),
            {.item = keyboard_item::backlight,
                .setting = "backlight_setting",
                .part = "backlight",
                .block = {.report = 13, .size = 443, .sum_at = 441, .high_byte_first = true}}},
        .exchange = exchange_with({keyboard_item::key_lights, keyboard_item::more_function_keys}),
        .knows_driver = true,
        .is_synced = true,
        .tells_flip_shift_lock = true,
        .is_kept_on_computer = true,
        .first_settings = first_settings,
        .light = {.effect_at = 4, .level_at = 7},
    };
}

// Without a number pad: the keys above the arrows have functions, too.
keyboard_model kaldor_tkl()
{
    keyboard_model model = kaldor(product::kaldor_tkl, "kaldor/KALDOR_TKL");
    model.form.size = keyboard_size::tenkeyless;
    model.tables[0].is_only_exchanged = true;
    model.tables.push_back({.item = keyboard_item::more_function_keys,
        .setting = "fn_key_data",
        .part = "more_function_keys",
        .block = {.report = 7, .size = 143, .sum_at = 141, .profile_at = 2}});
    return model;
}

// Each keyboard is a row.
const std::vector<keyboard_model> &models()
{
    static const std::vector<keyboard_model> all = {
        vambo(product::vambo),
        kaldor(product::kaldor_100_orva, "kaldor/KALDOR_100_ORVA"),
        kaldor(product::kaldor_orva, "kaldor/KALDOR_ORVA"),
        kaldor_tkl(),
    };
    return all;
}
} // namespace

std::vector<keyboard_item> usual_keyboard_exchange()
{
    using enum keyboard_item;
    return {function_keys, macro_keys, thumb_keys, caps_lock, flip_shift, macros, common_data, region,
        sound_feedback, key_map, extension, backlight};
}

const keyboard_model *find_keyboard_model(int product_type)
{
    const auto found = std::find_if(models().begin(), models().end(),
        [product_type](const keyboard_model &model) { return model.type == product_type; });
    return found == models().end() ? nullptr : &*found;
}

size_t keyboard_model::place_of(keyboard_item item) const
{
    size_t place = 0;
    while (place < tables.size() && tables[place].item != item)
        ++place;
    return place;
}

QByteArray keyboard_table::to_keyboard(const QByteArray &record, int profile) const
{
    if (!short_block.size)
        return record;
    return short_block.empty(profile).replace(
        first_short_key_at, key_size * macro_keys, record.mid(first_at, key_size * macro_keys));
}

void keyboard_table::from_keyboard(const QByteArray &held, QByteArray &record) const
{
    if (short_block.size)
        record.replace(first_at, key_size * macro_keys, held.mid(first_short_key_at, key_size * macro_keys));
    else
        record = held;
}
