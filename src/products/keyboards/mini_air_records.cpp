#include "products/keyboards/mini_air_records.h"

#include "contracts/effect_setting.h"
#include "contracts/key_gradient.h"
#include "keys/keyboard_layout.h"
#include "persistence/record_defaults.h"
#include "products/base/report_block.h"

using namespace mini_air;

namespace
{
constexpr int color_list = -1, zone_list = 0; // of keys

constexpr struct {
    record table;
    const char *key;
} default_keys[] = {{key_map, "game_mode_default_data"}, {caps_lock, "caps_default_data"},
    {flip_shift, "fs_zone_default_data"}, {function_keys, "fn_default_data"}};

QByteArray first_light()
{
    const char head[] = {17, 0x4C, 1, 0, page_effect::orva, 5, highest_level, char(255)};
    return QByteArray(head, sizeof head).leftJustified(333, 0);
}
} // namespace

mini_air_records::mini_air_records()
    : m_empty_key_maps(profile_count, QByteArray(134, 0))
    , m_macros(profile_count, QVector<macro_data_t>(key_id::last_numbered))
    , m_wireless(default_record("kaldor2_mini_air_default_setting_t"))
{
    QByteArray first[record_count] = {report_block{6, 134}.empty(),
        default_record("kaldor2_mini_air_caps_lock_data_t"), default_record("kaldor2_mini_air_fn_data_t"),
        default_record("kaldor2_mini_air_fs_zone_data_t"), first_light(),
        default_record("kaldor2_mini_air_report_14_t"), report_block{22, 123}.empty()};
    keys().write_factory([&first](int table) -> QByteArray & { return first[table]; });
    for (int table = 0; table < record_count; ++table)
        m_tables[table].fill(first[table], profile_count);

    QVector<kaldor_led_setting_t> red_keys;
    for (int key = 1; key <= 128; ++key)
        red_keys.append({.key = key, .effect = 9, .red = 255, .speed = 4});
    m_key_colors.fill({{color_list, red_keys}, {zone_list, red_keys}});
    key_gradient_t gradient = {.effect = 13, .brightness = 255, .speed = 6};
    set_stops(gradient, solid_stops(QColor(101, 195, 247)));
    m_key_gradients.fill({{0, gradient}});

    for (int profile = 0; profile < profile_count; ++profile) {
        m_empty_key_maps[profile][2] = char(profile);
        settle(profile);
    }
}

void mini_air_records::add_fields(field_list &fields, common_keyboard_state &common)
{
    fields.add(common.m_common_data, {.key = "KBCommonData", .sent = false});
    fields.add(m_key_colors, {.key = "m_led_setting", .sent = false});
    fields.add(m_region, {.comes_back = false});
    fields.add(common.m_sound_feedback, {.key = "KBSoundFBData", .part = "sound_feedback"});
    fields.add(m_empty_key_maps, {.comes_back = false});
    fields.add(m_tables[key_map], {.key = "m_game_key_mapping", .part = "key_map"});
    fields.add(m_group_launches, {.key = "OpenDatasEx", .part = "layer_programs"});
    fields.add(m_group_partners, {.key = "ParlInformationsEx", .part = "layer_partner_keys"});
    fields.add(m_group_timers, {.key = "TimerDatasEx", .part = "layer_timers"});
    fields.add(m_key_colors, {.key = "LedSettings", .part = "key_colors"});
    fields.add(m_key_gradients, {.key = "KeyGradients", .part = "key_gradients"});
    fields.add(m_tables[caps_lock], {.key = "m_caps_lock_data", .part = "caps_lock"});
    fields.add(m_tables[flip_shift], {.key = "m_fs_zone_data", .part = "flip_shift"});
    fields.add(m_macros, {.key = "m_macro_info", .part = "macros"});
    fields.add(m_tables[function_keys], {.key = "m_fn_data", .part = "function_keys"});
    fields.add(m_tables[backlight], {.key = "m_backlight_setting", .part = "backlight"});
    fields.add(m_tables[strip_colors], {.part = "smart_key_colors"});
    fields.add(m_tables[smart_slots], {.part = "smart_keys"});
    fields.add(m_wireless, {.key = "m_wireless_settings"});
}

void mini_air_records::read_defaults(const settings_file &file)
{
    field_list fields;
    for (const auto &[table, key] : default_keys)
        fields.add(m_tables[table].first(), {.key = key});
    fields.add(m_tables[backlight], {.key = "backlit_default_data"});
    fields.add(m_key_colors, {.key = "DefaultLedSettings"});
    fields.load(file);
    for (const auto &[table, key] : default_keys)
        m_tables[table].fill(m_tables[table].first());
    for (int profile = 0; profile < profile_count; ++profile)
        settle(profile);
}

void mini_air_records::write_defaults(settings_file &file) const
{
    for (const auto &[table, key] : default_keys)
        file.write(key, m_tables[table].first());
    file.write("backlit_default_data", m_tables[backlight]);
    file.write("DefaultLedSettings", m_key_colors);
}

void mini_air_records::settle(int profile)
{
    for (QVector<QByteArray> &records : m_tables)
        records[profile][records[profile].size() > 255 ? 3 : 2] = char(profile);

    constexpr int esc = 1, up = 100; // older key maps have no place for them
    for (const int key : {esc, up})
        if (char &usage = m_tables[key_map][profile].data()[keys().find(key)->usage_at]; !usage)
            usage = char(keyboard_key(key).usage);
}

void mini_air_records::set_colors(int profile, const QMap<int, QColor> &by_key)
{
    for (kaldor_led_setting_t &key : m_key_colors[profile][color_list]) {
        if (!by_key.contains(int(key.key)))
            continue;
        const QColor color = by_key[int(key.key)];
        key.red = quint8(color.red());
        key.green = quint8(color.green());
        key.blue = quint8(color.blue());
    }
    for (const auto &[key, color] : by_key.toStdMap())
        if (const int at = color_places().value(key)) {
            const char bytes[] = {char(color.red()), char(color.green()), char(color.blue())};
            m_tables[backlight][profile].replace(at, sizeof bytes, bytes, sizeof bytes);
        }
}

function_word mini_air_records::function(int profile, const key_entry &entry) const
{
    return keys().read(m_tables[entry.record][profile], entry);
}

quint8 mini_air_records::light(int profile, backlight_place at) const
{
    return quint8(m_tables[backlight][profile].at(at));
}
