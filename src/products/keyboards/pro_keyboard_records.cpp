#include "products/keyboards/pro_keyboard_records.h"

#include "contracts/effect_setting.h"
#include "contracts/key_gradient.h"

using enum pro_keyboard_model::record;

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

    for (int profile = 0; profile < profile_count; ++profile) {
        model.keys.write_factory([&](int record) -> QByteArray & { return m_tables[record][profile]; });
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
    fields.add(m_factory_key_maps, {.comes_back = false});
    add_table(key_map);
    fields.add(m_group_launches, {.key = "OpenDatasEx", .part = "layer_programs"});
    fields.add(m_group_partners, {.key = "ParlInformationsEx", .part = "layer_partner_keys"});
    fields.add(m_group_timers, {.key = "TimerDatasEx", .part = "layer_timers"});
    fields.add(m_key_colors, {.key = "LedSettings", .part = "key_colors"});
    fields.add(m_key_gradients, {.key = "KeyGradients", .part = "key_gradients"});
    add_table(caps_lock);
    add_table(flip_shift);
    fields.add(m_macros, {.part = "macros"});
    for (const int record : {function_keys, backlight, macro_keys, smart_colors, smart_slots})
        add_table(record);
    if (!m_model.is_kaldor2)
        return;
    fields.add(m_color_state, {.comes_back = false});
    fields.add(m_own_themes, {.key = "FWThemes", .sent = false});
}

void pro_keyboard_records::visit_macros(int profile, const macro_visitor &visit)
{
    for (const key_entry &entry : m_model.macro_entries)
        if (QByteArray &words = m_tables[entry.record][profile];
            m_model.keys.read(words, entry).code == function_code::macro)
            visit(entry, m_macros[profile][entry.macro_slot()], words.data()[entry.at + 2]);
}

void pro_keyboard_records::take_recording(int profile, const key_entry &entry, const kaldor_macro_t &macro)
{
    m_tables[entry.record][profile].replace(entry.at, 4, QByteArray::fromHex("01010007"));
    m_macros[profile][entry.macro_slot()] = macro;
}
