#include "products/keyboards/keyboard_records.h"

#include "contracts/profile_records.h"
#include "foundation/product_registry.h"
#include "products/keyboards/pressure_keys.h"

namespace
{
constexpr char macro_function = '\xBE';

bool has_table(const keyboard_table &table, int product_type)
{
    switch (table.owner) {
    case keyboard_table::those_with_m_keys:
        return global_func_c::is_m_key_product(product_type);
    case keyboard_table::those_with_t_keys:
        return global_func_c::is_t_key_product(product_type);
    default:
        return true;
    }
}
} // namespace

keyboard_records::keyboard_records(const keyboard_model &model)
    : m_custom(model.presets)
    , m_pressure_presets(profile_count, pressure_keys::first_presets())
    , m_model(&model)
{
    for (const keyboard_table &table : model.tables)
        m_tables.push_back(table.block.empty_set(has_table(table, model.type) ? profile_count : 0));
    m_macros.fill(QVector<macro_data_t>(global_func_c::get_macro_key_count(model.type)), profile_count);
    number_macros();
}

void keyboard_records::number_macros()
{
    for (int profile = 0; profile < m_macros.size(); ++profile)
        for (int key = 0; key < m_macros[profile].size(); ++key) {
            m_macros[profile][key].profile = quint8(profile);
            m_macros[profile][key].key_index = quint8(key);
        }
}

void keyboard_records::add_fields(field_list &fields, common_keyboard_state &common)
{
    const auto stored = [this](const char *key, const char *part) {
        return field_options{.key = m_model->is_kept_on_computer ? key : nullptr, .part = part};
    };
    for (const keyboard_item item : m_model->exchange)
        switch (item) {
        case keyboard_item::macros:
            fields.add(m_macros, stored("key_macro_data", "macros"));
            break;
        case keyboard_item::common_data:
            fields.add(common.m_common_data, {.key = "KBCommonData", .part = "keyboard_common"});
            break;
        case keyboard_item::region:
            fields.add(m_region, {.comes_back = false});
            break;
        case keyboard_item::sound_feedback:
            fields.add(common.m_sound_feedback, {.key = "KBSoundFBData", .part = "sound_feedback"});
            break;
        case keyboard_item::key_lights:
            fields.add(m_key_colors, {.key = "LedSettings", .part = "key_colors"});
            fields.add(m_key_gradients, {.key = "KeyGradients", .part = "key_gradients"});
            break;
        case keyboard_item::zone_settings:
            fields.add(m_zone_settings, {.key = "CustomModeSetting", .part = "custom_modes"});
            break;
        case keyboard_item::bluetooth:
            fields.add(m_bluetooth);
            break;
        case keyboard_item::pressure_presets:
            fields.add(m_pressure_presets,
                {.key = "CustomForceSetting", .any_length = true, .part = "custom_force"},
                pressure_keys::mend_presets);
            break;
        default:
            m_custom.add_field(fields, item);
            if (const size_t place = m_model->place_of(item); place < m_tables.size())
                fields.add(
                    m_tables[place], stored(m_model->tables[place].setting, m_model->tables[place].part));
        }
}

void keyboard_records::write_default_data(const QString &path, std::optional<profile_setting_t> in_use) const
{
    settings_file file(path);
    const auto write = [&file](const char *key, const auto &profiles, bool all) {
        if (key && !profiles.isEmpty())
            all ? file.write(key, profiles) : file.write(key, profiles.first());
    };
    if (in_use) {
        in_use->count = 4; // as the delivered one says
        file.write("profile_setting", *in_use);
    }
    for (size_t place = 0; place < m_tables.size(); ++place) {
        const keyboard_table &table = m_model->tables[place];
        QVector<QByteArray> records = m_tables[place], held;
        for (int profile = 0; profile < records.size(); ++profile) {
            if (in_use)
                records[profile] = table.block.sealed(m_tables[place][in_use->current], profile);
            held.append(table.held_block().sealed(table.to_keyboard(records[profile], profile), profile));
        }
        const bool is_own_light = table.item == keyboard_item::backlight && !m_model->is_kept_on_computer;
        if (!table.is_only_exchanged)
            write(table.setting, records, in_use || is_own_light);
        write(table.held_setting, held, in_use.has_value());
    }
    if (m_model->exchanges(keyboard_item::zone_settings))
        write("custom_mode_setting", m_zone_settings, true);
    if (m_model->exchanges(keyboard_item::key_lights)) {
        write("LedSettings", m_key_colors, in_use.has_value());
        write("KeyGradients", m_key_gradients, in_use.has_value());
    }
}

void keyboard_records::add_macro_fields(field_list &fields)
{
    for (const keyboard_item item :
        {keyboard_item::macro_keys, keyboard_item::thumb_keys, keyboard_item::flip_shift})
        fields.add(table(item));
    fields.add(m_macros);
}

std::optional<keyboard_records::place> keyboard_records::find_macro_key(int macro_key) const
{
    for (size_t table = 0; table < m_tables.size(); ++table) {
        const keyboard_table &row = m_model->tables[table];
        if (m_tables[table].isEmpty())
            continue;
        if (macro_key < row.macro_keys)
            return place{table, row.first_at + row.key_size * macro_key};
        macro_key -= row.macro_keys;
    }
    return {};
}

bool keyboard_records::plays_macro(int profile, int macro_key) const
{
    const auto found = find_macro_key(macro_key);
    return found && m_tables[found->table][profile][found->at] == macro_function;
}

std::optional<size_t> keyboard_records::let_play_macro(int profile, int macro_key)
{
    const auto found = find_macro_key(macro_key);
    if (!found)
        return {};
    const int key_size = m_model->tables[found->table].key_size;
    m_tables[found->table][profile].replace(
        found->at, key_size, QByteArray(1, macro_function).leftJustified(key_size, 0));
    return found->table;
}
