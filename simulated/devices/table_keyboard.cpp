#include "simulated/devices/table_keyboard.h"

#include "contracts/preset_effects.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "products/keyboards/keyboard_keys.h"
#include "simulated/wire_bytes.h"

namespace
{
enum report_id : quint8 {
    request_report = 4,
    profile_report = 5,
    macro_report = 14,
    version_report = 15,
    reset_report = 17,
    region_report = 18,
    lighting_report = 19,
    host_report = 21,
    flip_shift_report = 22,
    frame_report = 24,
    pressure_curves_report = 29,
};
constexpr int macro_size = 2002, macro_half_size = 1026;
constexpr int led_interface = 3;
constexpr int profiles = 5;
constexpr char plays_macro = char(0xBE);

enum told_function : quint8 {
    profile_function = 0x01,
    recording_function = 0x04,
    reset_function = 0x08,
    media_function = 0x0B,
    level_function = 0x0C,
    open_suite_function = 0x10,
    dpi_function = 0xCA,
    speed_function = 0xCB,
    knob_function = 0xCC,
    microphone_function = 0xCD,
    effect_function = 0xCE,
    hue_function = 0xCF,
    flip_shift_function = 0xFD,
};

int profile_at(const QByteArray &record)
{
    return record.size() > 255 || record[0] == char(pressure_curves_report) ? 3 : 2;
}

QByteArray empty_record(quint8 report, int size, int profile)
{
    QByteArray record(size, '\0');
    record[0] = char(report);
    record[1] = char(size);
    record[2] = char(size >> 8);
    record[profile_at(record)] = char(profile);
    if (report == pressure_curves_report)
        record.replace(1, 2, QByteArray(1, 0) + char(size));
    if (report == 13 && size > 255) // the lights of single keys
        record.replace(1, 3, QByteArray(1, char(size >> 8)) + char(size) + '\0');
    return record;
}
} // namespace

simulated_model make_model(const table_keyboard_row &row)
{
    constexpr auto feature = report_kind::feature;
    simulated_collection control = {0x000B, 0,
        {{feature, request_report, 3}, {feature, profile_report, row.is_fenk ? 3 : 4},
            {feature, macro_report, row.is_fenk ? macro_half_size : macro_size}, {feature, version_report, 8},
            {feature, reset_report, 8}, {feature, host_report, 3}, {feature, flip_shift_report, 16},
            {feature, region_report, 14}, {feature, lighting_report, 8}}};
    for (const table_keyboard_row::table &table : row.tables)
        control.reports.push_back({feature, table.report, table.size});
    const simulated_collection keys = {1, 6, {{report_kind::input, 0, 8}}};
    const simulated_collection functions = {0x000A, 0, {{report_kind::input, 3, 5}}};
    if (row.frames.size && !row.frames.has_own_interface)
        control.reports.push_back({feature, frame_report, row.frames.size});
    std::vector<simulated_interface> interfaces = {{keys}, {functions}, {control}};
    if (row.frames.has_own_interface)
        interfaces.push_back({{1, 0, {{report_kind::output, 0, 65}}}});
    return {.name = row.name,
        .type = row.type,
        .interfaces = interfaces,
        .look =
            [row] {
                const keyboard_model &model = *find_keyboard_model(row.type);
                return keyboard_look(with_housing_lights(model.layout(row.region), model.form));
            },
        .make = [row](const simulated_model &model) { return std::make_unique<table_keyboard>(model, row); }};
}

table_keyboard::table_keyboard(const simulated_model &model, const table_keyboard_row &row)
    : simulated_device(model)
    , m_row(row)
    , m_model(*find_keyboard_model(row.type))
    , m_keys(keyboard_key_table(m_model))
    , m_region(row.region)
{
    reset();
}

// A keyboard fresh from the factory.
void table_keyboard::reset()
{
    m_records.clear();
    const char profile_record[] = {profile_report, 4, 0, profiles};
    simulated_device::set_feature(m_row.is_fenk ? QByteArray("\5\3\x50") : QByteArray(profile_record, 4));
    simulated_device::set_feature(QByteArray("\x13\x08").leftJustified(8, '\0'));
    simulated_device::set_feature(QByteArray("\x16\x10").leftJustified(16, '\0'));
    const auto &light = m_row.light;
    const QByteArray factory = QByteArray::fromHex(light.factory);
    for (const table_keyboard_row::table &table : m_row.tables)
        for (int profile = 0; profile <= slot_of(profiles - 1); ++profile) {
            QByteArray record = empty_record(table.report, table.size, profile);
            if (table.report == light.report) {
                record[light.effect_at] = 1;
                record[light.speed_at] = 3;
                record[light.level_at] = char(light.levels - 1);
                record.replace(light.factory_at, factory.size(), factory);
            }
            m_records[{table.report, profile, 0}] = wire::ending_in_sum(record);
        }
    put_factory_keys();
}

void table_keyboard::put_factory_keys()
{
    QMap<int, QByteArray> records; // by keyboard_item
    m_keys.write_factory([&](int item) -> QByteArray & {
        if (!records.contains(item))
            records[item] = key_record(item);
        return records[item];
    });
    for (const keyboard_table &table : m_model.tables)
        for (int profile = 0; records.contains(int(table.item)) && profile <= slot_of(profiles - 1);
             ++profile)
            set_table(
                table.held_block().sealed(table.to_keyboard(records[int(table.item)], profile), profile));
}

QByteArray table_keyboard::key_record(int item) const
{
    const keyboard_table &kind = m_model.tables[m_model.place_of(keyboard_item(item))];
    QByteArray record = kind.block.empty();
    kind.from_keyboard(table(quint8(kind.held_block().report), profile()), record);
    return record;
}

// --- requests ---

bool table_keyboard::on_set_feature(int interface, const QByteArray &report)
{
    m_result = 1;
    switch (quint8(report[0])) {
    case request_report:
        m_request = report;
        break;
    case region_report:
        m_region = quint8(report[2]);
        m_has_new_region = true;
        return simulated_device::on_set_feature(interface, report);
    case reset_report:
        if (std::exchange(m_has_new_region, false)) {
            reset();
            restart(false);
        } else {
            press("Reset", true);
        }
        break;
    case profile_report:
    case host_report:
    case flip_shift_report:
        return simulated_device::on_set_feature(interface, report);
    case lighting_report:
        if (!report[2])
            m_frame.clear();
        return simulated_device::on_set_feature(interface, report);
    case frame_report:
        set_result(take_frame(report));
        break;
    default:
        set_result(m_row.is_fenk && report[0] == char(macro_report) ? take_macro_half(report) : take(report));
    }
    return true;
}

// A record that is not whole is refused, as a sum that does not fit is.
bool table_keyboard::take(const QByteArray &record)
{
    const bool is_macro = record[0] == char(macro_report);
    const int profile = record[profile_at(record)];
    const int size = is_macro ? macro_size : m_records[{quint8(record[0]), 0, 0}].size();
    if (profile < 0 || profile >= profiles || record.size() != size || record != wire::ending_in_sum(record))
        return false;
    m_records[{quint8(record[0]), slot_of(profile), is_macro ? record[4] : 0}] = record;
    return true;
}

// Each half has its number and 1024 bytes of the record, from the profile on.
bool table_keyboard::take_macro_half(const QByteArray &half)
{
    if (half[1] == 1)
        m_first_half = half.mid(2);
    if (half[1] != 2 || m_first_half.isEmpty())
        return half[1] == 1;
    return take(wire::ending_in_sum(
        ("\x0E\xD2\x07" + std::exchange(m_first_half, {}) + half.mid(2)).left(macro_size)));
}

bool table_keyboard::take_frame(const QByteArray &frame)
{
    const bool has_sum = frame.size() > 17;
    if (frame.size() != m_row.frames.size || frame[1] != char(frame.size())
        || (has_sum && frame != wire::ending_in_sum(frame)))
        return false;
    m_frame = frame;
    return true;
}

// The first piece of a frame is known by its head.
bool table_keyboard::on_output(int interface, const QByteArray &report)
{
    const QByteArray head = m_row.frames.size == 128 ? "\1" : "\xA1\1\1\xB4";
    if (interface != led_interface || report.size() != 65
        || (m_pieces.isEmpty() && !report.mid(1).startsWith(head)))
        return false;
    m_pieces += report.mid(1);
    if (m_pieces.size() >= m_row.frames.size)
        m_frame = std::exchange(m_pieces, {}).left(m_row.frames.size);
    return true;
}

QByteArray table_keyboard::on_get_feature(int interface, quint8 id, int size)
{
    const int profile = m_request[1] & 15;
    const quint8 selector = quint8(m_request[2]);
    if (id == request_report) {
        const device_mood mood = next_mood();
        const int result = mood == device_mood::busy ? 3 : mood == device_mood::failed ? 2 : m_result;
        return QByteArray(1, id) + char(result) + '\0';
    }
    if (id == version_report) {
        const char version[] = {version_report, 8, char(firmware_version()), 1, 0, 0, char(m_region), 0};
        return QByteArray(version, sizeof version);
    }
    if (const int half = m_request[1] >> 4; id == macro_report && m_row.is_fenk)
        return (QByteArray(1, id) + char(half) + macro(profile, selector).mid(half == 1 ? 3 : 1027, 1024))
            .leftJustified(macro_half_size, 0);
    if (id == macro_report)
        return macro(profile, selector);
    for (const table_keyboard_row::table &table : m_row.tables)
        if (table.report == id)
            return table.selector == selector ? m_records[{id, slot_of(profile), 0}] : QByteArray();
    return simulated_device::on_get_feature(interface, id, size);
}

// --- what a test asks ---

QByteArray table_keyboard::table(quint8 report, int profile) const
{
    const auto lock = this->lock();
    return m_records.at({report, slot_of(profile), 0});
}

void table_keyboard::set_table(QByteArray table)
{
    const auto lock = this->lock();
    m_records[{quint8(table[0]), slot_of(table[profile_at(table)]), 0}] = wire::ending_in_sum(table);
}

QByteArray table_keyboard::macro(int profile, int key) const
{
    const auto lock = this->lock();
    const auto held = m_records.find({macro_report, slot_of(profile), key});
    return held == m_records.end() ? wire::ending_in_sum(empty_record(macro_report, macro_size, profile))
                                   : held->second;
}

void table_keyboard::set_macro(int profile, int key, QByteArray macro)
{
    const auto lock = this->lock();
    macro[3] = char(profile);
    macro[4] = char(key);
    m_records[{macro_report, slot_of(profile), key}] = wire::ending_in_sum(macro);
}

behaviour table_keyboard::behaviour_in(int profile) const
{
    constexpr quint8 special_keys_report = 10;
    constexpr int caps_lock_at = 3, fn_at = 4, lidu_size = 13; // whose FN key cannot be changed
    constexpr int to_the_right = 2;
    const auto lock = this->lock();
    const auto &light = m_row.light;
    const auto &presets = m_row.presets;
    const QByteArray held = table(light.report, profile), keys = table(special_keys_report, profile);
    behaviour all = {{"effect", {effect_in(held)}}, {"speed", {held[light.speed_at] + 1 - presets.slowest}},
        {"brightness", {std::min<int>(held[light.level_at], light.levels - 1)}},
        {"caps_lock", {quint8(keys[caps_lock_at])}}};
    if (keys.size() != lidu_size)
        all["fn_key"] = {quint8(keys[fn_at])};
    if (presets.effects.isEmpty())
        all["brightness"] += light.levels - 1;
    if (presets.custom_at)
        all["custom"] = {held[presets.custom_at]};
    if (presets.flow_at)
        all["flow"] = {std::max(held[presets.flow_at] - to_the_right, 0)};
    if (presets.colors_at || m_row.is_fenk || (presets.effects.isEmpty() && m_row.frames.size))
        all["colors"] = palette(leds(profile).own_colors(layout()));
    return all;
}

int table_keyboard::effect_in(const QByteArray &light) const
{
    const int number = light[m_row.light.effect_at];
    return m_row.presets.effects.isEmpty() ? number
                                           : m_row.presets.effects.value(number, preset_effect::plain);
}

int table_keyboard::profile() const
{
    return feature(profile_report).at(2) & 15;
}

void table_keyboard::set_profile(int profile)
{
    QByteArray record = feature(profile_report);
    record[2] = char((record[2] & 0xF0) | profile);
    set_feature(record);
    tell(profile_function, quint8(profile));
}

QByteArray table_keyboard::frame() const
{
    const auto lock = this->lock();
    return feature(lighting_report).at(2) ? m_frame : QByteArray();
}

key_layout table_keyboard::layout() const
{
    return with_housing_lights(m_model.layout(m_row.region), m_model.form);
}

QMap<int, QColor> table_keyboard::lit_keys() const
{
    QMap<int, QColor> lit;
    const key_layout keys = layout();
    for (int index = 0; const QColor &color : lights())
        if (const int id = keys.keys[index++].id; color.value() > 0)
            lit[id] = color;
    return lit;
}

// --- the user's hand ---

void table_keyboard::tell(quint8 function, quint8 value, quint8 state)
{
    const char report[] = {3, 5, char(function), char(value), char(state)};
    send(QByteArray(report, sizeof report));
}

void table_keyboard::record_macro(int key, const QByteArray &usages)
{
    constexpr int count_at = 78;
    enum state : quint8 { choose_key = 1, type_it = 2, recorded = 3 };

    const auto lock = this->lock();
    tell(recording_function, 0, choose_key);
    tell(recording_function, quint8(key), type_it);
    QByteArray macro = empty_record(macro_report, macro_size, profile());
    macro[count_at] = char(2 * usages.size());
    for (int i = 0; i < 2 * usages.size(); ++i) {
        const char step[] = {usages[i / 2], char(i % 2), 50, 0}; // down, then up
        macro.replace(count_at + 2 + 4 * i, 4, step, 4);
    }
    set_macro(profile(), key, macro);

    int place = key;
    for (const table_keyboard_row::table &table : m_row.tables) {
        if (place < table.macro_keys) {
            QByteArray keys = this->table(table.report, profile());
            set_table(
                keys.replace(profile_at(keys) + 1 + 3 * place, 3, QByteArray(1, plays_macro) + '\0' + '\0'));
            break;
        }
        place -= table.macro_keys;
    }
    tell(recording_function, quint8(key), recorded);
}

quint8 table_keyboard::reported_key(int id) const
{
    constexpr int first_key = 16;
    if (is_like(m_row.type, {product::vambo_orva}) && layout().find(id))
        return quint8(
            vambo_keys_in(vambo_zone_at(layout().find(id)->place.center().x() / layout().size.width()))[0]);
    if (m_model.presets.style != key_style::colored_zones)
        return quint8(first_key + m_model.presets.light_of_key(id));
    return m_row.holds_current ? quint8(first_key + keyboard_key(id).wire) : keyboard_key(id).usage;
}

// The Marqen counts a key's state the other way round.
void table_keyboard::press_key(int id, bool down)
{
    constexpr quint8 marqen_flip_shift = 10;
    const auto lock = this->lock();
    const bool is_marqen = is_like(m_row.type, {product::marqen});
    if (keyboard_key(id).wire >= 0 || (m_row.is_fenk && m_model.presets.light_of_key(id) >= 0))
        tell(m_row.typing_function, reported_key(id), down != is_marqen);
    if (id == key_id::caps_lock && m_row.frames.size
        && key_record(int(keyboard_item::caps_lock))[3] == '\xFF')
        is_marqen ? tell(marqen_flip_shift, 0, !down) : tell(flip_shift_function, down);
    if (id == key_id::fn && !m_keys.find(id))
        hold_fn(down);
    move_key(m_keys, id, down, m_typed);
}

own_macro table_keyboard::macro_at(int slot) const
{
    return m_row.holds_current ? own_macro() : own_macro::from_key_list(macro(profile(), slot));
}

// A knob turns by one notch.
void table_keyboard::carry_out_own(quint16 code, int slot, bool down)
{
    static const QMap<int, QString> like_buttons = {{0x0202, "DPI +"}, {0x0203, "DPI -"}, {0x0809, "Effect"},
        {0x080A, "Light +"}, {0x080B, "Effect"}, {0x080D, "Effect"}, {0x080E, "Light +"},
        {0x080F, "Light -"}};
    if (like_buttons.contains(code))
        return press(like_buttons[code], down);
    const QByteArray report = function_report(code, slot, down);
    if (code != function_code::flip_shift && (report.isEmpty() || report[2] == char(media_function)))
        m_typed.other(QString::asprintf("Function %04X", code), down);
    if (!report.isEmpty())
        send(report);
}

QStringList table_keyboard::buttons() const
{
    QStringList names = {"Type", "Macro", "Open suite", "Light +", "Light -", "Reset"};
    if (m_model.light.effect_at)
        names += QStringList{"Effect", "DPI +", "DPI -", "Mic +", "Mic -"};
    if (is_like(m_row.type, {product::vambo_orva}))
        names += "Colour";
    for (int profile = 1; profile <= profiles; ++profile)
        names += QString("Profile %1").arg(profile);
    return names;
}

void table_keyboard::press(const QString &button, bool down)
{
    constexpr quint8 usage_of_a = 4;
    const auto lock = this->lock();
    if (button == "Type")
        tell(m_row.typing_function, usage_of_a, down);
    if (!down)
        return;
    const quint8 wheel = button.endsWith('+') ? 1 : 0xFF;
    if (button.startsWith("Light"))
        turn_light(button.endsWith('+') ? 1 : -1);
    else if (button == "Effect" && m_model.light.effect_at)
        change_light(effect_function, m_row.light.effect_at, next_effect());
    else if (button == "Colour")
        turn_hue();
    else if (button == "Macro")
        record_macro(0, QByteArray(1, usage_of_a));
    else if (button.startsWith("DPI"))
        tell(dpi_function, wheel);
    else if (button.startsWith("Mic"))
        tell(microphone_function, wheel);
    else if (button == "Open suite")
        tell(open_suite_function, 0);
    else if (button == "Reset") {
        reset();
        tell(reset_function, 0);
        tell(reset_function, 1);
    } else if (button.startsWith("Profile")) {
        set_profile(button.mid(8).toInt() - 1);
    }
}

int table_keyboard::next_effect() const
{
    const QVector<int> &effects = m_row.light.effects;
    const int now = table(m_row.light.report, profile())[m_row.light.effect_at];
    return effects.isEmpty() ? (now + 1) % 5 : effects[(effects.indexOf(now) + 1) % effects.size()];
}

// In the light of all devices a Kaldor leaves its brightness to the suite.
void table_keyboard::turn_light(int step)
{
    constexpr int common_effect = 9;
    const QByteArray light = table(m_row.light.report, profile());
    if (m_row.holds_current && light[m_row.light.effect_at] == char(common_effect))
        return tell(knob_function, quint8(step), 1);
    change_light(level_function, m_row.light.level_at,
        (light[m_row.light.level_at] + step + m_row.light.levels) % m_row.light.levels);
}

void table_keyboard::turn_hue()
{
    constexpr int zones = 6, hues = 50, step = 7; // which comes by all of them
    m_hue = (m_hue + step) % hues;
    const QColor hue = vambo_hue(m_hue);
    QByteArray light = table(m_row.light.report, profile());
    for (int zone = 0; zone < zones; ++zone)
        for (int part = 0; const int value : {hue.red(), hue.green(), hue.blue(), 255})
            light[vambo_color_at(zone) + part++] = char(value);
    set_table(light);
    tell(hue_function, m_hue);
}

void table_keyboard::change_light(quint8 function, int at, int value)
{
    QByteArray light = table(m_row.light.report, profile());
    light[at] = char(value);
    set_table(light);
    tell(function, quint8(value));
}

keyboard_leds table_keyboard::leds(int profile) const
{
    constexpr quint8 key_colors_report = 0x17;
    const auto &light = m_row.light;
    const QByteArray record = table(light.report, profile);
    return {.model = m_model,
        .record = record,
        .colors_at = m_row.presets.colors_at,
        .key_colors = m_row.is_fenk ? table(key_colors_report, profile) : QByteArray(),
        .frame = frame(),
        .effect = effect_in(record),
        .speed = record[light.speed_at] / (m_model.light.kind == keyboard_light_kind::presets ? 3.0 : 11.0),
        .brightness = double(record[light.level_at]) / (light.levels - 1)};
}

QVector<QColor> table_keyboard::lights() const
{
    const auto lock = this->lock();
    const keyboard_leds leds = this->leds(profile());
    const bool is_dark = feature(lighting_report).at(4);
    const key_layout keys = layout();
    QVector<QColor> colors;
    for (const layout_key &key : keys.keys)
        colors.append(is_dark ? Qt::black : leds.of(key, key.place.center().x() / keys.size.width()));
    return colors;
}
