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

keyboard_model vambo()
{
    using namespace keyboard_tables;
    using item = keyboard_item;
    return {
        .type = product::vambo,
        .form = {.has_dial = true, .has_macro_keys = true},
        .tables = {function_keys(0xA1), macro_keys(0xA2), thumb_keys(), caps_lock(0xA4),
            short_flip_shift(0xA5), key_map(149, 0xA0),
            extension(2, {.report = 9, .size = 11, .sum_at = 9, .selector = 0xA3, .profile_at = 2}),
            backlight(13, 58, 0xB1)},
        .reading = {item::function_keys, item::caps_lock, item::flip_shift, item::macro_keys, item::extension,
            item::macros, item::key_map, item::backlight},
        .writing = {item::function_keys, item::macro_keys, item::thumb_keys, item::extension, item::caps_lock,
            item::macros, item::flip_shift, item::key_map, item::backlight},
        .knows_driver = true,
        .light = {.kind = keyboard_light_kind::white, .effect_at = 4, .speed_at = 5, .level_at = 11},
    };
}

keyboard_model vambo_orva()
{
    keyboard_model model = vambo();
    model.type = product::vambo_orva;
    model.exchange.push_back(keyboard_item::zone_settings);
    model.light = {.kind = keyboard_light_kind::colored_zones, .effect_at = 4, .level_at = 11};
    return model;
}

keyboard_model kaldor(int type, const char *first_settings)
{
    using namespace keyboard_tables;
    using item = keyboard_item;
    keyboard_table light = backlight(13, 443);
    light.block = {.report = 13, .size = 443, .sum_at = 441, .high_byte_first = true};
    keyboard_table keys = key_map(133);
    keys.block.is_profile_carried = false;
    keyboard_table extra_keys = extension(12, {.report = 9, .size = 43, .sum_at = 41, .profile_at = 2});
    extra_keys.held_setting = "custom_key_data";
    return {
        .type = type,
        .form = {.has_knobs = true},
        .tables = {function_keys(), macro_keys(), thumb_keys(), caps_lock(), short_flip_shift(), keys,
            extra_keys, light},
        .exchange = exchange_with({item::key_lights, item::more_function_keys}),
        .writing = {item::function_keys, item::caps_lock, item::flip_shift, item::key_map, item::extension,
            item::backlight, item::more_function_keys},
        .knows_driver = true,
        .typing_function = 0xFB,
        .is_kept_on_computer = true,
        .first_settings = first_settings,
        .light = {.kind = keyboard_light_kind::colored_keys, .effect_at = 4, .level_at = 7},
    };
}

keyboard_model white_kaldor()
{
    keyboard_model model = kaldor(product::kaldor, "kaldor/KALDOR_80");
    model.tables.back().block = {.report = 13, .size = 156, .sum_at = 154};
    model.light = {.kind = keyboard_light_kind::white_keys, .effect_at = 4, .level_at = 11};
    return model;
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
    static const std::vector<keyboard_model> all = [] {
        std::vector<keyboard_model> rows = first_keyboard_models();
        rows.insert(rows.end(),
            {vambo(), vambo_orva(), white_kaldor(),
                kaldor(product::kaldor_100_orva, "kaldor/KALDOR_100_ORVA"),
                kaldor(product::kaldor_orva, "kaldor/KALDOR_ORVA"), kaldor_tkl()});
        return rows;
    }();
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
    const int bytes = bytes_written ? bytes_written : key_size * macro_keys;
    return short_block.empty(profile).replace(first_short_key_at, bytes, record.mid(first_at, bytes));
}

void keyboard_table::from_keyboard(const QByteArray &held, QByteArray &record) const
{
    const int bytes = bytes_read ? bytes_read : key_size * macro_keys;
    if (short_block.size)
        record.replace(first_at, bytes, held.mid(first_short_key_at, bytes));
    else
        record = held;
}
