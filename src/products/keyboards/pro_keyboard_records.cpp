#include "products/keyboards/pro_keyboard_records.h"

#include "contracts/effect_setting.h"
#include "contracts/key_gradient.h"
#include "persistence/macro_sync.h"

#include <QImage>

using enum pro_keyboard_model::record;

static constexpr int color_list = -1;

pro_keyboard_records::pro_keyboard_records(const pro_keyboard_model &model)
    : m_model(model)
    , m_factory_key_maps(model.tables[key_map].block.empty_set())
{
    for (size_t record = 0; record < m_tables.size(); ++record)
        if (const report_block &block = model.tables[record].block; block.size)
            m_tables[record] = block.empty_set();

    // In the custom mode all keys begin as one light blue group.
    key_gradient_t gradient = {.effect = 13, .brightness = 255, .speed = 6};
    set_stops(gradient, solid_stops(QColor(101, 195, 247)));
    QVector<kaldor_led_setting_t> keys;
    for (int id = 1; id <= std::max<int>(key_id::last_numbered, model.cells.lastKey()); ++id)
        keys.append({.key = id, .red = 255, .green = 0, .blue = 0});
    m_key_colors.fill({{-1, keys}, {0, keys}});
    m_key_gradients.fill({{0, gradient}});
    if (model.is_striped) {
        keys.clear();
        for (int stripe = 0; stripe < model.leds.size(); ++stripe)
            keys.append({.zone = -1, .key = stripe, .red = 255});
        m_key_colors.fill({{color_list, keys}});
        m_key_gradients.fill({});
    }

    for (int profile = 0; profile < profile_count; ++profile) {
        if (model.on_computer)
            m_played_macros[profile].fill({.profile = quint8(profile)}, model.macro_count);
        else
            m_macros[profile].resize(model.macro_count);
        model.keys.write_factory([&](int record) -> QByteArray & { return m_tables[record][profile]; });
        if (model.on_computer)
            m_tables[key_map][profile][model.fn_mark_at()] = model.fn_mark;
        const char light[] = {page_effect::orva, 6, char(model.first_level)};
        m_tables[backlight][profile].replace(model.effect_at, sizeof light, light, sizeof light);
    }
}

void pro_keyboard_records::add_fields(field_list &fields, common_keyboard_state &common)
{
    const auto add_table = [&](int record) {
        if (m_model.tables[record].part)
            fields.add(m_tables[record], {.part = m_model.tables[record].part});
    };
    fields.add(common.m_common_data, {.key = "KBCommonData", .sent = false});
    fields.add(m_region, {.comes_back = false});
    fields.add(common.m_sound_feedback, {.key = "KBSoundFBData", .part = "sound_feedback"});
    if (m_model.on_computer)
        return add_core_fields(fields);
    fields.add(m_factory_key_maps, {.comes_back = false});
    add_table(key_map);
    add_group_fields(fields);
    fields.add(m_key_colors, {.key = "LedSettings", .part = "key_colors"});
    fields.add(m_key_gradients, {.key = "KeyGradients", .part = "key_gradients"});
    add_table(caps_lock);
    add_table(flip_shift);
    fields.add(m_macros, {.part = "macros"});
    for (const int record : {function_keys, backlight, macro_keys, smart_colors, smart_slots})
        add_table(record);
    if (!m_model.kaldor2)
        return;
    fields.add(m_color_state, {.comes_back = false});
    fields.add(m_own_themes, {.key = "FWThemes", .sent = false});
}

void pro_keyboard_records::add_group_fields(field_list &fields)
{
    fields.add(m_group_launches, {.key = "OpenDatasEx", .part = "layer_programs"});
    fields.add(m_group_partners, {.key = "ParlInformationsEx", .part = "layer_partner_keys"});
    fields.add(m_group_timers, {.key = "TimerDatasEx", .part = "layer_timers"});
}

// The backlight is told in front of the key maps, and comes back behind them.
void pro_keyboard_records::add_core_fields(field_list &fields)
{
    const auto add_table = [&](int record, bool only_comes_back = false) {
        const pro_keyboard_model::table &table = m_model.tables[record];
        fields.add(
            m_tables[record], {.key = table.setting, .only_comes_back = only_comes_back, .part = table.part});
    };
    for (QByteArray &unused : m_factory_key_maps)
        unused.replace(0, 2, QByteArray(2, 0));

    add_group_fields(fields);
    add_table(caps_lock);
    fields.add(m_tables[backlight], {.comes_back = false});
    fields.add(m_factory_key_maps, {.comes_back = false});
    add_table(key_map);
    add_table(backlight, true);
    fields.add(m_key_colors, {.key = "LedSettings", .part = "key_colors"});
    if (!m_model.is_striped)
        fields.add(m_key_gradients, {.key = "KeyGradients", .part = "key_gradients"});
    add_table(flip_shift);
    add_table(function_keys);
    if (m_model.macro_count == 0)
        return;
    fields.add(m_color_state);
    fields.add(m_played_macros, {.key = "MacroData", .part = "macros"});
}

// --- colours; the lists count stripes from 0 ---

QMap<int, QColor> pro_keyboard_records::record_colors(int profile) const
{
    const QByteArray &record = m_tables[backlight][profile];
    QMap<int, QColor> colors;
    for (int led = 0; led < m_model.leds.size(); ++led) {
        const auto part = [&](int channel) {
            return quint8(record[m_model.color_at(led) + channel * m_model.channel_step()]);
        };
        if (m_model.leds[led])
            colors[m_model.leds[led]] = QColor(part(0), part(1), part(2));
    }
    return colors;
}

QMap<int, QColor> pro_keyboard_records::listed_colors(int profile) const
{
    QMap<int, QColor> colors;
    for (const kaldor_led_setting_t led : m_key_colors[profile].value(color_list))
        if (led.key >= 0 && led.key <= m_model.cells.lastKey())
            colors[led.key + m_model.is_striped] = QColor(led.red, led.green, led.blue);
    return colors;
}

void pro_keyboard_records::list_colors(int profile, int list, const QMap<int, QColor> &colors)
{
    for (kaldor_led_setting_t &led : m_key_colors[profile][list])
        if (const QColor color = colors.value(int(qint64(led.key) + m_model.is_striped)); color.isValid()) {
            led.red = quint8(color.red());
            led.green = quint8(color.green());
            led.blue = quint8(color.blue());
        }
}

void pro_keyboard_records::paint_themes(const color_theme_list &themes)
{
    constexpr int themes_of_keys[profile_count] = {0, 3, 7, 1, 2};
    const int columns = m_model.is_striped ? m_model.leds.size() : key_grid_size.width();
    for (int profile = 0; profile < profile_count; ++profile) {
        const QVector<QColor> theme = themes.value(m_model.is_striped ? profile : themes_of_keys[profile]);
        if (theme.isEmpty())
            continue;
        const QGradientStops stops = spread_evenly(theme);
        QMap<int, QColor> colors;
        for (const auto &[led, cell] : m_model.cells.toStdMap())
            colors[led] = color_at(stops, (cell.x() + 0.5) / columns);
        list_colors(profile, color_list, colors);
    }
}

// Where the computer keeps the profiles, default data are a whole settings file.
void pro_keyboard_records::write_default_data(const QString &path) const
{
    settings_file file(path);
    for (size_t record = 0; record < m_tables.size(); ++record) {
        const char *setting = m_model.tables[record].setting;
        if (setting && (m_model.on_computer || record == backlight))
            file.write(setting, m_tables[record]);
        else if (setting)
            file.write(setting, m_tables[record].first());
    }
    if (!m_model.on_computer) {
        file.write("DefaultLedSettings", m_key_colors);
        return file.write("KeyGradients", m_key_gradients.first());
    }
    QVector<profile_data_t> profiles(profile_count);
    for (int profile = 0; profile < profile_count; ++profile)
        set_text(profiles[profile].name, default_profile_name(profile));
    file.write("ProfileSettings", profile_setting_t{.current = 0, .count = profile_count});
    file.write("ProfileDatas", profiles);
    file.write("GameFileName", QVector<game_file_name_t>(profile_count));
    file.write("Icons", QVector<QImage>(profile_count));
    file.write("KBCommonData", common_keyboard_state().m_common_data);
    file.write("KBSoundFBData", common_keyboard_state().m_sound_feedback);
    file.write("OpenDatasEx", m_group_launches);
    file.write("ParlInformationsEx", m_group_partners);
    file.write("TimerDatasEx", m_group_timers);
    file.write("LedSettings", m_key_colors);
    if (!m_model.is_striped)
        file.write("KeyGradients", m_key_gradients);
}

// --- macros ---

void pro_keyboard_records::visit_macros(int profile, const macro_visitor &visit)
{
    for (const key_entry &entry : m_model.macro_entries)
        if (QByteArray &words = m_tables[entry.record][profile];
            !m_model.on_computer && m_model.keys.read(words, entry).code == function_code::macro)
            visit(entry, m_macros[profile][entry.macro_slot()], words.data()[entry.at + 2]);
}

void pro_keyboard_records::take_recording(int profile, const key_entry &entry, const kaldor_macro_t &macro)
{
    m_tables[entry.record][profile].replace(entry.at, 4, QByteArray::fromHex("01010007"));
    m_macros[profile][entry.macro_slot()] = macro;
}

// A key that does something else by now keeps its old macro, unheard.
bool pro_keyboard_records::join_played_macros(int profile, QVector<macro_group_t> &list)
{
    bool is_renamed = false;
    for (const key_entry &entry : m_model.macro_entries)
        if (m_model.on_computer
            && m_model.keys.read(m_tables[entry.record][profile], entry).code == function_code::macro)
            if (macro_data_t &macro = m_played_macros[profile][entry.slot]; macro.member_name[0])
                is_renamed |= sync_macro_to_database(list, macro);
    return is_renamed;
}
