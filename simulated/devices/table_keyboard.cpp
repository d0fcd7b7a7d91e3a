#include "simulated/devices/table_keyboard.h"

#include "foundation/product_types.h"
#include "products/keyboards/keyboard_keys.h"
#include "simulated/devices/devices.h"

#include <numeric>

namespace
{
enum report_id : quint8 {
    request_report = 4,
    profile_report = 5,
    light_report = 13,
    macro_report = 14,
    version_report = 15,
    reset_report = 17,
    region_report = 18,
    lighting_report = 19,
    host_report = 21,
    flip_shift_report = 22,
};
constexpr int macro_size = 2002;
constexpr int profiles = 5;
constexpr char plays_macro = char(0xBE);

enum function_code : quint8 {
    profile_function = 0x01,
    recording_function = 0x04,
    reset_function = 0x08,
    media_function = 0x0B,
    level_function = 0x0C,
    open_suite_function = 0x10,
    dpi_function = 0xCA,
    speed_function = 0xCB,
    microphone_function = 0xCD,
    effect_function = 0xCE,
};

table_keyboard_row kaldor(const char *name, int type, int function_keys_size, quint8 region = 1)
{
    return {.name = name,
        .type = type,
        .tables = {{6, 133}, {7, function_keys_size}, {10, 8}, {11, 65, 0, 20}, {9, 43, 0, 12},
            {light_report, 443}},
        .light = {4, 5, 7, 70},
        .holds_current = true,
        .typing_function = 0xFB,
        .region = region};
}

const table_keyboard_row rows[] = {
    {"vambo", product::vambo,
        {{6, 149, 0xA0}, {7, 95, 0xA1}, {8, 35, 0xA2, 10}, {10, 8, 0xA4}, {11, 65, 0xA5, 20},
            {9, 11, 0xA3, 2}, {light_report, 58, 0xB1}},
        {4, 5, 11, 5}},
    kaldor("kaldor_100_orva", product::kaldor_100_orva, 95),
    kaldor("kaldor_orva", product::kaldor_orva, 95),
    kaldor("kaldor_tkl", product::kaldor_tkl, 143),
    kaldor("kaldor_tkl_without_layout", product::kaldor_tkl, 143, 30),
};

int profile_at(int size)
{
    return size > 255 ? 3 : 2;
}

QByteArray empty_record(quint8 report, int size, int profile)
{
    QByteArray record(size, '\0');
    record[0] = char(report);
    record[1] = char(size);
    record[2] = char(size >> 8);
    record[profile_at(size)] = char(profile);
    if (report == light_report && size > 255) // the lights of single keys
        record.replace(1, 3, QByteArray(1, char(size >> 8)) + char(size) + '\0');
    return record;
}

QByteArray with_sum(QByteArray record)
{
    const int at = record.size() - 2;
    const int sum = std::accumulate(
        record.begin(), record.begin() + at, 0, [](int sum, char byte) { return sum + quint8(byte); });
    record[at] = char(sum);
    record[at + 1] = char(sum >> 8);
    return record;
}
} // namespace

simulated_model make_model(const table_keyboard_row &row)
{
    constexpr auto feature = report_kind::feature;
    simulated_collection control = {0x000B, 0,
        {{feature, request_report, 3}, {feature, profile_report, 4}, {feature, macro_report, macro_size},
            {feature, version_report, 8}, {feature, reset_report, 8}, {feature, host_report, 3},
            {feature, flip_shift_report, 16}, {feature, region_report, 14}, {feature, lighting_report, 8}}};
    for (const table_keyboard_row::table &table : row.tables)
        control.reports.push_back({feature, table.report, table.size});
    const simulated_collection keys = {1, 6, {{report_kind::input, 0, 8}}};
    const simulated_collection functions = {0x000A, 0, {{report_kind::input, 3, 5}}};
    return {.name = row.name,
        .type = row.type,
        .interfaces = {{keys}, {functions}, {control}},
        .look =
            [row] {
                return keyboard_look(
                    keyboard_layout(find_keyboard_model(row.type)->form, standard_of_region(row.region)));
            },
        .make = [row](const simulated_model &model) { return std::make_unique<table_keyboard>(model, row); }};
}

std::vector<simulated_model> table_keyboards()
{
    std::vector<simulated_model> models;
    for (const table_keyboard_row &row : rows)
        models.push_back(make_model(row));
    return models;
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
    simulated_device::set_feature(QByteArray(profile_record, 4));
    simulated_device::set_feature(QByteArray("\x16\x10").leftJustified(16, '\0'));
    const auto &[effect_at, speed_at, level_at, levels] = m_row.light;
    for (const table_keyboard_row::table &table : m_row.tables)
        for (int profile = 0; profile <= slot_of(profiles - 1); ++profile) {
            QByteArray record = empty_record(table.report, table.size, profile);
            if (table.report == light_report) {
                record[effect_at] = 1;
                record[speed_at] = 3;
                record[level_at] = char(levels - 1);
            }
            m_records[{table.report, profile, 0}] = with_sum(record);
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
    case lighting_report:
        return simulated_device::on_set_feature(interface, report);
    default:
        m_result = take(report) ? 1 : 2;
    }
    return true;
}

// A record that is not whole is refused, as a sum that does not fit is.
bool table_keyboard::take(const QByteArray &record)
{
    const bool is_macro = record[0] == char(macro_report);
    const int profile = record[profile_at(record.size())];
    const int size = is_macro ? macro_size : m_records[{quint8(record[0]), 0, 0}].size();
    if (profile < 0 || profile >= profiles || record.size() != size || record != with_sum(record))
        return false;
    m_records[{quint8(record[0]), slot_of(profile), is_macro ? record[4] : 0}] = record;
    return true;
}

QByteArray table_keyboard::on_get_feature(int interface, quint8 id, int size)
{
    const int profile = m_request[1];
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
    m_records[{quint8(table[0]), slot_of(table[profile_at(table.size())]), 0}] = with_sum(table);
}

QByteArray table_keyboard::macro(int profile, int key) const
{
    const auto lock = this->lock();
    const auto held = m_records.find({macro_report, slot_of(profile), key});
    return held == m_records.end() ? with_sum(empty_record(macro_report, macro_size, profile)) : held->second;
}

void table_keyboard::set_macro(int profile, int key, QByteArray macro)
{
    const auto lock = this->lock();
    macro[3] = char(profile);
    macro[4] = char(key);
    m_records[{macro_report, slot_of(profile), key}] = with_sum(macro);
}

int table_keyboard::profile() const
{
    return feature(profile_report).at(2);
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
            set_table(keys.replace(
                profile_at(keys.size()) + 1 + 3 * place, 3, QByteArray(1, plays_macro) + '\0' + '\0'));
            break;
        }
        place -= table.macro_keys;
    }
    tell(recording_function, quint8(key), recorded);
}

void table_keyboard::press_key(int id, bool down)
{
    constexpr int first_wire = 16; // as the Kaldor reports them
    const auto lock = this->lock();
    if (const layout_key key = keyboard_key(id); key.wire >= 0)
        tell(m_row.typing_function, m_row.holds_current ? quint8(first_wire + key.wire) : key.usage, down);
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
    if (report.isEmpty() || report[2] == char(media_function))
        m_typed.other(QString::asprintf("Function %04X", code), down);
    if (!report.isEmpty())
        send(report);
}

QStringList table_keyboard::buttons() const
{
    QStringList names = {"Type", "Macro", "Open suite", "Light +", "Light -", "Effect", "DPI +", "DPI -",
        "Mic +", "Mic -", "Reset"};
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
        change_light(level_function, m_row.light.level_at, button.endsWith('+') ? 1 : -1, m_row.light.levels);
    else if (button == "Effect")
        change_light(effect_function, m_row.light.effect_at, 1, 5);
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
        const int profile = button.mid(8).toInt() - 1;
        QByteArray record = feature(profile_report);
        record[2] = char(profile);
        set_feature(record);
        tell(profile_function, quint8(profile));
    }
}

void table_keyboard::change_light(quint8 function, int at, int step, int count)
{
    QByteArray light = table(light_report, profile());
    light[at] = char((light[at] + step + count) % count);
    set_table(light);
    tell(function, quint8(light[at]));
}

QVector<QColor> table_keyboard::lights() const
{
    const QByteArray light = table(light_report, profile());
    return {QColor::fromHsvF(0, 0, double(light[m_row.light.level_at]) / (m_row.light.levels - 1))};
}
