#include "products/mice/mouse_keys.h"

#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "keys/mouse_layout.h"
#include "keys/own_lock_aim.h"
#include "products/mice/mouse_model.h"
#include "products/mice/radio_model.h"

namespace
{
using enum mouse_part;

// Functions as the older mice number them.
enum factory_byte : quint8 {
    click = 1,
    right_click,
    middle_click,
    hotkey = 5,
    forward = 7,
    backward,
    tilts_left,
    tilts_right,
    scroll_up = 13,
    scroll_down,
    next_profile = 17,
    previous_profile,
    dpi_cycle = 20,
    dpi_up,
    dpi_down,
    flip_shift = 65,
};

struct button {
    mouse_part part;
    factory_byte function;
};

struct button_row {
    QVector<int> products;
    std::vector<button> buttons; // beside the two main ones and the wheel
    int plate_buttons = 0; // they type the row of digits
    QVector<quint8> second = {};
    bool is_gamepad = false;
};

const button_row &buttons_of(int product_type)
{
    using namespace product;
    static const button_row rows[] = {
        {{vask_nuvo_vizor, vask_nuvo_ultra_icafe, vask_air},
            {{thumb_front, forward}, {thumb_rear, backward}, {top_front, dpi_up}, {top_rear, dpi_down}}},
        {{vask_xp, vask_xp_air},
            {{thumb_front, forward}, {thumb_low, flip_shift}, {thumb_rear, backward}, {paddle_up, scroll_up},
                {paddle_down, scroll_down}, {tilt_left, tilts_left}, {tilt_right, tilts_right},
                {top_front, next_profile}, {beside_left, dpi_up}, {beside_right, dpi_down}}},
        {{vask_emp},
            {{tilt_left, tilts_left}, {tilt_right, tilts_right}, {thumb_front, forward},
                {thumb_rear, backward}, {top_front, dpi_up}, {top_rear, dpi_down}}},
        {{vask_orva},
            {{tilt_left, tilts_left}, {tilt_right, tilts_right}, {thumb_front, forward},
                {thumb_rear, backward}, {thumb_low, flip_shift}, {top_front, dpi_up}, {top_rear, dpi_down}}},
        {{halm_gray, halm_orva_black},
            {{thumb_front, forward}, {thumb_rear, backward}, {right_front, forward}, {right_rear, flip_shift},
                {beside_left, next_profile}, {beside_right, previous_profile}, {top_front, dpi_cycle}}},
        {.products = {ostra},
            .buttons = {{top_front, dpi_up}, {top_rear, dpi_down}, {paddle_up, next_profile},
                {paddle_down, previous_profile}, {tilt_left, tilts_left}, {tilt_right, tilts_right},
                {thumb_front, forward}, {thumb_rear, backward}, {thumb_low, flip_shift},
                {fin_left, scroll_up}, {fin_right, scroll_down}},
            .second = {0, 0, 35, 38, 39, 98, 99, 37, 0, 33, 34}, // media keys, Home and End
            .is_gamepad = true},
        {.products = {brel_black},
            .buttons = {{top_front, dpi_up}, {top_rear, dpi_down}, {thumb_low, flip_shift}},
            .plate_buttons = 12},
    };
    static const button_row usual = {
        {}, {{thumb_front, forward}, {thumb_rear, backward}, {top_front, dpi_cycle}}};
    const button_row *found = find_row(rows, &button_row::products, product_type);
    return found ? *found : usual;
}

std::vector<button> all_buttons(const button_row &row)
{
    std::vector<button> buttons = {{left, click}, {right, right_click}, {middle, middle_click},
        {wheel_up, scroll_up}, {wheel_down, scroll_down}};
    buttons.insert(buttons.end(), row.buttons.begin(), row.buttons.end());
    for (int index = 0; index < row.plate_buttons; ++index)
        buttons.push_back({mouse_part(int(plate) + index), hotkey});
    return buttons;
}

function_word factory_function(const button &one)
{
    constexpr quint8 digit_row[] = {30, 31, 32, 33, 34, 35, 36, 37, 38, 39, 45, 46};
    return {from_mouse_byte(one.function), 0,
        one.part >= plate ? digit_row[int(one.part) - int(plate)] : quint8(0)};
}

bool has_function(const mouse_model &model, const button_row &row, const function_row &function)
{
    constexpr quint16 sensitivity = 0x0400; // the type
    const quint16 type = function_code::type_of(function.code);
    const bool is_older = model.button.macros == macro_kind::keys;
    if (function.code == function_code::edit_timers)
        return true;
    if (type == function_code::gamepad)
        return row.is_gamepad;
    if (type == sensitivity)
        return is_older && model.sensitivity.x;
    return function.mouse_byte && (is_older || type != function_code::key);
}
} // namespace

bool wheel_takes(quint16 code)
{
    return code != function_code::flip_shift && kind_of(code) != function_kind::partner;
}

key_layout mouse_key_layout(int product_type)
{
    std::vector<mouse_part> parts;
    for (const button &one : all_buttons(buttons_of(product_type)))
        parts.push_back(one.part);
    return mouse_layout(parts);
}

key_table mouse_key_table(int product_type)
{
    const mouse_model *model = find_mouse_model(product_type);
    return model ? mouse_key_table(*model) : key_table();
}

key_table mouse_key_table(const mouse_model &model)
{
    const button_row &row = buttons_of(model.type);
    key_table table{.coding = key_table::mouse_bytes,
        .functions =
            functions_where([&](const auto &function) { return has_function(model, row, function); }),
        .keeps_clicks = true};
    if (model.button.macros != macro_kind::keys) {
        table.coding = key_table::words;
        table.flip_shift_code = 0x0A01;
    }
    if (model.button.macros == macro_kind::units)
        table.macro_modes = {0, 2, 1};

    // The Brel keeps no macros for its two main buttons.
    const auto entry = [&](int slot, function_word factory) {
        return key_entry{.at = model.button.place_of(slot),
            .slot = slot,
            .factory = factory,
            .takes_macro = !row.plate_buttons || slot > 1};
    };
    for (int index = 0; const button &one : all_buttons(row)) {
        table.keys.push_back({.id = index + 1,
            .primary = entry(index, factory_function(one)),
            .second = entry(model.button.count / 2 + index, {from_mouse_byte(row.second.value(index))}),
            .takes = one.part == wheel_up || one.part == wheel_down ? wheel_takes : nullptr});
        ++index;
    }
    return table;
}

// Their assignments are those of the newer wired mice.
key_table radio_key_table(const radio_model &model)
{
    button_layout layout = model.button;
    layout.macros = macro_kind::mcu_units;
    key_table table = mouse_key_table(mouse_model{.type = model.mouse, .button = layout});
    if (model.is_kept_on_computer) {
        table.flip_shift_code = function_code::flip_shift;
        table.functions += own_lock_aim::code;
    }
    return table;
}
