#include "products/keyboards/keyboard_keys.h"

using namespace key_zones;

namespace
{
// Functions as these keyboards number them.
enum factory_byte : quint8 {
    volume_knob = 127,
    brightness_knob = 142,
    lock_super = 163,
    game_mode = 167,
    brighter = 176,
    darker,
    light_switch,
    play_pause = 204,
    next_track,
    previous_track,
    stop_playback,
    volume_up,
    volume_down,
    mute,
    shift_1 = 211,
    ctrl_1 = 216,
    open_suite = 221,
    fn = 241,
    next_effect = 252,
    flip_shift = 255,
};

const QVector<quint8> upper_row_with_fn = {open_suite, lock_super, game_mode, 0, previous_track, play_pause,
    next_track, stop_playback, light_switch, darker, brighter, next_effect, mute, volume_down, volume_up};
const QVector<int> macro_keys = {21, 44, 66, 85, 105};

bool key_takes(quint16 code)
{
    return !needs_knob(code) && code != function_code::fn;
}

bool caps_lock_takes(quint16 code)
{
    return code == function_code::flip_shift || kind_of(code) == function_kind::partner
        || code == (function_code::key | keyboard_key(key_id::caps_lock).usage);
}

bool fn_takes(quint16 code)
{
    return code == function_code::fn || code == (function_code::key | keyboard_key(key_id::fn).usage);
}

class table_builder
{
public:
    explicit table_builder(const keyboard_model &model)
        : m_model(model)
    {
    }

    key_row &key(int id)
    {
        if (!table.find(id)) {
            const layout_key key = keyboard_key(id);
            table.keys.push_back({.id = id,
                .usage_at = wire_of(key) >= 0 ? 3 + wire_of(key) : 0,
                .takes = key.shape == layout_key::knob ? needs_knob : key_takes});
        }
        return *std::ranges::find(table.keys, id, &key_row::id);
    }

    key_entry entry(keyboard_item item, int index, quint8 factory) const
    {
        const keyboard_table &record = m_model.tables[m_model.place_of(item)];
        return {.record = int(item),
            .at = record.first_at + 3 * index,
            .slot = (record.macro_keys ? first_macro_slot(item) : first_slot_without_macro()) + index,
            .factory = {from_keyboard_byte(factory)},
            .takes_macro = record.macro_keys > 0};
    }

    key_table table{.coding = key_table::keyboard_bytes, .key_map = int(keyboard_item::key_map)};

private:
    // The Fenk counts its keys as its lights.
    int wire_of(const layout_key &key) const
    {
        const bool is_fenk = m_model.presets.style == key_style::colored_keys;
        return is_fenk && key.wire >= 0 ? m_model.presets.light_of_key(key.id) : key.wire;
    }

    int first_slot_without_macro() const { return std::max(64, first_macro_slot(keyboard_item::backlight)); }

    // The keys that can play a macro are numbered through the tables that the keyboard has.
    int first_macro_slot(keyboard_item item) const
    {
        int slot = 0;
        for (const keyboard_table &before : m_model.tables)
            if (before.item < item
                && (before.item != keyboard_item::thumb_keys || m_model.form.has_thumb_keys)
                && (before.item != keyboard_item::macro_keys || m_model.form.has_macro_keys))
                slot += before.macro_keys;
        return slot;
    }

    const keyboard_model &m_model;
};

void add_function_keys(table_builder &keys, bool has_more)
{
    const keyboard_item item = has_more ? keyboard_item::more_function_keys : keyboard_item::function_keys;
    const QVector<int> ids = has_more ? upper_row + above_arrows + up_and_down : upper_row;
    for (int index = 0; index < ids.size(); ++index) {
        key_row &key = keys.key(ids[index]);
        key.primary = keys.entry(item, index, keyboard_key(key.id).usage);
        key.second = keys.entry(item, ids.size() + index, upper_row_with_fn.value(index));
        key.second_is_fn = true;
    }
}

void add_special_keys(table_builder &keys, bool is_fn_fixed)
{
    const auto add = [&keys](int id, int at, quint8 factory, bool (*takes)(quint16)) {
        keys.key(id).takes = takes;
        keys.key(id).primary = {.record = int(keyboard_item::caps_lock),
            .at = at,
            .slot = caps_lock_slot + at - 3,
            .factory = {from_keyboard_byte(factory)},
            .is_code_only = true};
    };
    add(key_id::caps_lock, 3, flip_shift, caps_lock_takes);
    if (is_fn_fixed)
        std::erase_if(keys.table.keys, [](const key_row &key) { return key.id == key_id::fn; });
    else
        add(key_id::fn, 4, fn, fn_takes);
}

// Where there is room, the other keys follow those under the left hand.
void add_second_functions(table_builder &keys, int room)
{
    constexpr int first_modifier = 224;
    QVector<int> ids = flip_zone;
    for (const key_row &key : keys.table.keys)
        if (!key.primary && !ids.contains(key.id) && keyboard_key(key.id).usage < first_modifier)
            ids.append(key.id);
    for (int index = 0; index < std::min(room, ids.size()); ++index)
        keys.key(ids[index]).second = keys.entry(keyboard_item::flip_shift, index, 0);
}

void add_extension(table_builder &keys, const keyboard_form &form)
{
    const auto entry = [&keys](int index, quint8 factory) {
        return keys.entry(keyboard_item::extension, index, factory);
    };
    const auto add_knob = [&](int id, const key_entry &primary, const key_entry &second) {
        keys.key(id).primary = primary;
        keys.key(id).second = second;
    };
    if (form.has_dial)
        add_knob(key_id::dial, entry(0, volume_knob), entry(1, brightness_knob));
    if (!form.has_knobs)
        return;
    keys.key(key_id::mute).primary = entry(0, mute);
    add_knob(key_id::volume_knob, entry(2, volume_knob), entry(11, 0));
    if (form.size != keyboard_size::full)
        return;
    add_knob(key_id::light_knob, entry(1, brightness_knob), entry(10, 0));
    for (int index = 4; const int id : above_arrows)
        keys.key(id).primary = entry(index++, keyboard_key(id).usage);
}
} // namespace

quint16 factory_function_with_fn(int place)
{
    return from_keyboard_byte(upper_row_with_fn.value(place));
}

key_table keyboard_key_table(const keyboard_model &model)
{
    table_builder keys(model);
    keys.table.functions = functions_where([](const function_row &row) { return row.keyboard_byte != 0; });
    for (int id = 1; id <= key_id::last_numbered; ++id)
        if (keyboard_key(id).wire >= 0)
            keys.key(id);

    add_function_keys(keys, model.place_of(keyboard_item::more_function_keys) < model.tables.size());
    add_special_keys(keys, model.tables[model.place_of(keyboard_item::caps_lock)].bytes_written == 1);
    add_extension(keys, model.form);
    add_second_functions(keys, model.tables[model.place_of(keyboard_item::flip_shift)].macro_keys);
    for (int index = 0; model.form.has_thumb_keys && index < 3; ++index) {
        key_row &key = keys.key(key_id::first_thumb_key + index);
        key.primary = keys.entry(keyboard_item::thumb_keys, index, quint8(ctrl_1 + index));
        key.second = keys.entry(keyboard_item::thumb_keys, 3 + index, 0);
    }
    for (int index = 0; model.form.has_macro_keys && index < macro_keys.size(); ++index) {
        key_row &key = keys.key(macro_keys[index]);
        key.primary = keys.entry(keyboard_item::macro_keys, index, quint8(shift_1 + index));
        key.second = keys.entry(keyboard_item::macro_keys, macro_keys.size() + index, quint8(ctrl_1 + index));
    }
    return keys.table;
}
