#include "products/keyboards/keyboard_state.h"

#include "contracts/ipc.h"
#include "persistence/macro_sync.h"
#include "products/base/key_access.h"
#include "products/keyboards/keyboard_keys.h"
#include "products/keyboards/keyboard_light.h"

keyboard_state::keyboard_state(const keyboard_model &model)
    : product_state(model.type)
    , keyboard_records(model)
    , m_model(model)
{
    add_common_fields(m_fields);
    add_fields(m_fields, *this);

    add_keys();
    adopt_ability(make_keyboard_light(model, *this));
    add_settings();
}

void keyboard_state::add_keys()
{
    add_ability<key_access>(*this, keyboard_key_table(m_model),
        key_access::sources{
            .layout = [this] { return keyboard_layout(m_model.form, standard_of_region(m_region)); },
            .record = [this](int item, int profile) -> QByteArray & {
                return table(keyboard_item(item))[profile];
            },
            .macro = [this](int profile, int key) { return &m_macros[profile][key]; }});
}

void keyboard_state::add_settings()
{
    using namespace component;
    constexpr int flip_shift = 255, fn = 241; // functions of keys

    QVector<QByteArray> &special_keys = table(keyboard_item::caps_lock);
    add_value(value::caps_lock, value_in(special_keys, {.at = 3, .factory = flip_shift}));
    add_value(value::fn_key, value_in(special_keys, {.at = 4, .factory = fn}));

    add_value(value::typing_sound, value_in(m_sound_feedback, &kb_sound_fb_data_t::theme));
    add_value(value::macro_sound, value_in(m_sound_feedback, &kb_sound_fb_data_t::macros, 1));
    add_value(value::profile_sound, value_in(m_sound_feedback, &kb_sound_fb_data_t::profiles, 1));
    add_value(value::wake_up_sound, value_in(m_sound_feedback, &kb_sound_fb_data_t::wake_up));
    add_value(value::sleep_sound, value_in(m_sound_feedback, &kb_sound_fb_data_t::sleep));

    add_panels({caps_lock_control, fn_key_control, keyboard_sound_feedback_control, character_repeat_control,
        windows_settings_control, device_reset_control});
}

void keyboard_state::take_news(quint32 command, const QByteArray &data, product_state &known)
{
    auto &before = static_cast<keyboard_state &>(known);
    switch (command) {
    case MSC_GET_BACK_LIGHT:
    case MSC_GET_BACK_EFFECT:
    case MSC_GET_BACK_SPEED:
        take_light(data, before);
        break;
    case MSC_MACRO_LIVE_RECORD:
        before.take_recording(data);
        take_recording(data);
        break;
    }
}

void keyboard_state::take_light(const QByteArray &data, keyboard_state &known)
{
    const int profile = known.profile();
    QByteArray &before = known.table(keyboard_item::backlight)[profile];
    QByteArray now = before;
    if (read_all(data, now))
        take_over_changes(now, before, table(keyboard_item::backlight)[profile]);
}

void keyboard_state::take_recording(const QByteArray &data)
{
    field_list fields;
    add_macro_fields(fields);
    record_reader in(data);
    fields.read(in);
}

void keyboard_state::join_macros(int profile, QVector<macro_group_t> &list)
{
    for (int key = 0; key < m_macros[profile].size(); ++key)
        if (macro_data_t &macro = m_macros[profile][key]; plays_macro(profile, key) && macro.member_name[0])
            sync_macro_to_database(list, macro);
}

void keyboard_state::settle_profile(int profile)
{
    for (size_t place = 0; place < m_tables.size(); ++place)
        if (QVector<QByteArray> &records = m_tables[place]; profile < records.size())
            records[profile] = m_model.tables[place].block.sealed(records[profile], profile);
    number_macros();
}

std::unique_ptr<product_state> make_keyboard_state(int type)
{
    const keyboard_model *model = find_keyboard_model(type);
    return model ? std::make_unique<keyboard_state>(*model) : nullptr;
}
