#include "products/keyboards/pro_keyboard_model.h"

#include "foundation/product_types.h"
#include "keys/led_wiring.h"
#include "products/keyboards/keyboard_keys.h"

#include <set>

// The places before the last LED are empty.
QVector<int> spread_leds(QVector<int> keys, int places)
{
    keys.insert(keys.size() - 1, places - keys.size(), 0);
    return keys;
}

QVector<int> keys_with_lights(keyboard_size size)
{
    QVector<int> ids;
    for (int id = 1; id <= key_id::last_numbered; ++id)
        if (kaldor_leds::red_position(id, size) >= 0)
            ids.append(id);
    return ids;
}

namespace
{
using model = pro_keyboard_model;

enum key_of_korea : int { hanja = 110, han = 113 }; // beside the space bar; no layout draws them

// Also those that a knob displaces.
std::set<int> keys_of_all_countries(keyboard_size size)
{
    std::set<int> ids = {hanja, han};
    for (const auto standard : {keyboard_standard::ansi, keyboard_standard::iso, keyboard_standard::jis})
        for (const layout_key &key : keyboard_layout({.size = size}, standard).keys)
            if (key.wire >= 0)
                ids.insert(key.id);
    return ids;
}

// A key's slot is its id.
key_table make_key_table(const model &keyboard)
{
    const model::key_zones &zones = keyboard.zones;
    key_table table = {.coding = key_table::words,
        .functions = functions_where([&zones](const function_row &row) {
            return (row.keyboard_byte && (!zones.knobs.isEmpty() || !needs_knob(row.code)))
                || (zones.smart_count && row.group == function_group::smart_keys);
        }),
        .key_map = model::key_map};
    for (const int id : keys_of_all_countries(keyboard.form.size))
        if (id != key_id::fn) // it stays what it is
            table.keys.push_back({.id = id, .usage_at = 3 + keyboard.wire_of(id), .takes = [](quint16 code) {
                                      return code != function_code::fn && !needs_knob(code);
                                  }});

    for (const int id : zones.knobs)
        table.keys.push_back({.id = id, .takes = needs_knob});

    // The computer finds a macro by its key alone, so each key has one at most.
    const auto takes_macro = [&keyboard](model::record record, model::group layer) {
        const bool is_first_function = record == model::function_keys && layer == model::alone;
        return keyboard.macro_count > 0
            && (record == model::flip_shift || record == model::macro_keys
                || (keyboard.on_computer && is_first_function));
    };
    const auto put = [&](int id, model::record record, int index, model::group layer,
                         int factory) -> key_entry & {
        key_row &key = *std::ranges::find(table.keys, id, &key_row::id);
        if (layer == model::shifted)
            key.second_is_fn = record != model::flip_shift && !zones.knobs.contains(id);
        return (layer == model::alone ? key.primary : key.second)
            .emplace(key_entry{.record = record,
                .at = keyboard.tables[record].block.profile_at + 1 + 4 * index,
                .slot = id,
                .factory = {quint16(factory)},
                .takes_macro = takes_macro(record, layer),
                .group = layer});
    };
    const auto as_printed = [](int id) { return function_code::key | keyboard_key(id).usage; };

    put(key_id::caps_lock, model::caps_lock, 0, model::alone, function_code::flip_shift);
    for (int index = 0; index < zones.function_keys.size(); ++index) {
        const int id = zones.function_keys[index];
        put(id, model::function_keys, index, model::alone, as_printed(id));
        put(id, model::function_keys, zones.function_keys.size() + index, model::shifted, zones.with_fn[id])
            .takes_smart_function = index < zones.smart_count;
    }
    // Those that hold only the profile in use type the same with Flip-Shift until the user decides otherwise.
    for (int index = 0; index < zones.flip_shift.size(); ++index)
        if (const int id = zones.flip_shift[index])
            put(id, model::flip_shift, index, model::shifted,
                keyboard.on_computer ? as_printed(id) : int(function_code::none))
                .own_macro_slot = zones.packs_macros ? index : id;

    // With two layers the macros of the macro keys stand behind all others.
    const int count = zones.macro_keys.size();
    for (int index = 0; index < (zones.doubles_macro_keys ? 2 * count : count); ++index) {
        const int id = zones.macro_keys[index % count];
        key_entry &entry = index < count
            ? put(id, model::macro_keys, index, model::alone, as_printed(id))
            : put(id, model::macro_keys, index, model::shifted, function_code::none);
        if (zones.doubles_macro_keys)
            entry.own_macro_slot = keyboard.macro_count - 2 * count + index;
    }

    for (int index = count; const int id : zones.knobs) {
        constexpr int brightness_knob = 0x080A;
        const int factory = id == key_id::light_knob ? brightness_knob : int(function_code::volume_knob);
        put(id, model::macro_keys, index, model::alone, factory).takes_macro = false;
        put(id, model::macro_keys, zones.knobs.size() + index++, model::shifted, function_code::none)
            .takes_macro = false;
    }
    return table;
}

std::vector<key_entry> macro_entries_of(const key_table &table)
{
    std::vector<key_entry> entries;
    for (const key_row &key : table.keys)
        for (const std::optional<key_entry> &entry : {key.primary, key.second})
            if (entry && entry->takes_macro)
                entries.push_back(*entry);
    std::ranges::sort(entries, {}, [](const key_entry &entry) { return std::pair(entry.record, entry.at); });
    return entries;
}

model kaldor_pro()
{
    using namespace key_zones;
    model pro = {.type = product::kaldor_pro,
        .form = {.has_knobs = true},
        .tables = {model::summed("key_map", 0xA1, 6, 134), model::summed("caps_lock", 0xA2, 7, 11),
            model::summed("function_keys", 0xA3, 10, 125), model::summed("flip_shift", 0xA5, 12, 85),
            model::summed("backlight", 0xB0, 17, 371), model::summed("macro_keys", 0xA4, 11, 45)},
        .zones = {.flip_shift = flip_zone,
            .function_keys = upper_row,
            .macro_keys = above_arrows,
            .knobs = {key_id::light_knob, key_id::volume_knob}},
        .selection_at = 7,
        .lighting_type = product::kaldor_100_orva,
        .mirror_list = 0,
        .leds_of_driver = 12,
        .frame_size = 384,
        .brightness_step = 5};
    for (int place = 0; const int id : upper_row + above_arrows + up_and_down)
        pro.zones.with_fn[id] = factory_function_with_fn(place++);
    for (int record = 0;
         const char *name : {"game_mode_default_data", "caps_default_data", "full_size_fn_default_data",
             "fs_zone_default_data", "full_size_backlit_default_data", "full_size_m_default_data"})
        pro.tables[record++].setting = name;
    pro.leds = spread_leds(keys_with_lights(pro.form.size), 118);
    return pro;
}

model kaldor_tkl_pro(int type)
{
    using namespace key_zones;
    model small = kaldor_pro();
    small.type = type;
    small.form.size = keyboard_size::tenkeyless;
    small.tables[model::function_keys] = model::summed("function_keys", 0xA3, 10, 189);
    small.tables[model::backlight] = model::summed("backlight", 0xB0, 17, 299);
    small.tables[model::macro_keys] = {};
    small.tables[model::function_keys].setting = "tkl_fn_default_data";
    small.tables[model::backlight].setting = "tkl_backlit_default_data";
    small.zones.function_keys += above_arrows + up_and_down;
    small.zones.macro_keys.clear();
    small.zones.knobs.clear();
    small.mirror_list = -1;
    small.theme_keys.removeLast();
    small.lighting_type = product::kaldor_tkl_pro;
    small.grid.setWidth(20);
    for (const auto &[key, cell] : all_key_cells().toStdMap())
        if (cell.x() == 0)
            small.cells.remove(key);
    small.leds = spread_leds(keys_with_lights(small.form.size), 96);
    small.frame_size = 308;
    small.brightness_step = 65;
    small.tells_level = true;
    small.start_text = "Kaldor TKL pro start effect = %1";
    return small;
}
} // namespace

key_layout pro_keyboard_model::lit_layout(int region) const
{
    constexpr double rim = 0.3, height = 0.5;
    key_layout lit = layout(region);
    if (palm_lights.isEmpty())
        return lit;
    const double width = (lit.size.width() - 2 * rim) / palm_lights.size();
    for (int place = 0; const int id : palm_lights)
        lit.keys.append(
            {.id = id, .place = {rim + width * place++, lit.size.height(), width, height}, .label = " "});
    lit.size.rheight() += height + rim;
    return lit;
}

int pro_keyboard_model::key_on(int wire) const
{
    const int usual = key_on_wire(wire);
    return own_wires.key(wire, own_wires.contains(usual) ? 0 : usual);
}

int pro_keyboard_model::stripe_of(int key) const
{
    if (key == hanja || key == han)
        --key; // what Japan has in their place
    for (const auto standard : {keyboard_standard::ansi, keyboard_standard::iso, keyboard_standard::jis}) {
        const key_layout all = keyboard_layout(form, standard);
        if (const layout_key *found = all.find(key))
            return int(found->place.center().x() / all.size.width() * leds.size());
    }
    return -1;
}

QVector<QColor> pro_keyboard_model::led_colors(const QMap<int, QColor> &by_key) const
{
    QVector<QColor> colors;
    for (const int key : leds)
        colors.append(by_key.value(key, Qt::black));
    return colors;
}

// Each piece of 64 bytes begins with A1, its number and two more bytes: in the first the length of the whole.
QByteArray pro_keyboard_model::frame_of(const QVector<QColor> &by_led) const
{
    constexpr int piece = 64;
    QByteArray frame = QByteArray("\xA1\x01").append(char(frame_size)).append(char(frame_size >> 8));
    const int head = frame.size();
    frame = frame.leftJustified(frame_size, 0);
    for (int led = 0; led < by_led.size(); ++led) {
        int at = head + red_of(led);
        for (const int part : {by_led[led].red(), by_led[led].green(), by_led[led].blue()})
            frame[std::exchange(at, at + channel_step())] = char(part);
    }
    for (int at = piece; at < frame_size; at += piece)
        frame.insert(at, QByteArray("\xA1").append(char(1 + at / piece)).append(2, 0));
    return frame.left(frame_size);
}

const key_entry *pro_keyboard_model::macro_key(int wire, int layer) const
{
    for (const key_entry &entry : macro_entries)
        if (entry.record == macro_keys && entry.slot == key_on_wire(wire - first_wire)
            && macro_layer(entry) == layer)
            return &entry;
    return nullptr;
}

int pro_keyboard_model::macro_layer(const key_entry &entry) const
{
    if (entry.record != macro_keys || !zones.doubles_macro_keys)
        return 1;
    return entry.group == alone ? 3 : 2;
}

const pro_keyboard_model *find_pro_keyboard_model(int product_type)
{
    static const std::vector<model> models = [] {
        std::vector rows = {
            kaldor_pro(), kaldor_tkl_pro(product::kaldor_tkl_pro), kaldor_tkl_pro(product::kaldor_tkl_pro_2)};
        std::ranges::copy(core_models(), std::back_inserter(rows));
        std::ranges::copy(kaldor2_models(), std::back_inserter(rows));
        for (model &row : rows) {
            row.keys = make_key_table(row);
            row.macro_entries = macro_entries_of(row.keys);
        }
        return rows;
    }();
    const auto found = std::ranges::find(models, product_type, &model::type);
    return found == models.end() ? nullptr : &*found;
}
