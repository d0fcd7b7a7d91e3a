#include "products/keyboards/keyboard_state.h"

#include "contracts/ipc.h"
#include "contracts/product_kernel.h"
#include "foundation/ui_text.h"
#include "persistence/macro_sync.h"
#include "products/base/key_access.h"
#include "products/keyboards/keyboard_keys.h"
#include "products/keyboards/keyboard_light.h"
#include "products/keyboards/keyboard_presets.h"
#include "products/keyboards/pressure_keys.h"

keyboard_state::keyboard_state(const keyboard_model &model)
    : product_state(model.type)
    , keyboard_records(model)
    , m_model(model)
{
    m_uses_all_profiles = model.is_kept_on_computer;
    add_common_fields(m_fields);
    add_fields(m_fields, *this);

    add_keys();
    if (model.light.kind == keyboard_light_kind::presets)
        adopt_ability(make_preset_light(model, *this));
    else
        adopt_ability(make_keyboard_light(model, *this));
    add_settings();
}

void keyboard_state::add_keys()
{
    add_ability<key_access>(*this, keyboard_key_table(m_model),
        key_access::sources{.layout = [this] { return m_model.layout(m_region); },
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
    if (m_model.exchanges(keyboard_item::pressure_keys))
        add_pressure_keys();
    if (m_model.exchanges(keyboard_item::bluetooth))
        add_bluetooth();
    add_panels({caps_lock_control});
    if (!m_model.tables[m_model.place_of(keyboard_item::caps_lock)].bytes_written) {
        add_value(value::fn_key, value_in(special_keys, {.at = 4, .factory = fn}));
        add_panels({fn_key_control});
    }
    add_sounds();
    if (m_model.presets.style == key_style::colored_keys) {
        constexpr int text_volume_bar = 4002, text_about_it = 4003, text_show_it = 4004;
        add_value(value::volume_light, value_in(m_common_data, &kb_common_data_t::byte));
        m_panels.push_back({.box = {text_volume_bar, text_about_it, "LED-feedback-Icon.png",
                                {{plain_row::toggle, value::volume_light, text_show_it}}}});
    }
    add_panels({character_repeat_control, windows_settings_control, device_reset_control});
}

// A keyboard without sounds of its own has the two switches that all devices have.
void keyboard_state::add_sounds()
{
    add_panels({component::keyboard_sound_feedback_control});
    if (!m_model.exchanges(keyboard_item::sound_feedback)) {
        add_value(value::macro_sound, value_in(m_sound_datas, &sound_data_t::switches, macro_sound));
        add_value(value::profile_sound, value_in(m_sound_datas, &sound_data_t::switches, profile_sound));
        return;
    }
    add_sound_values(m_sound_feedback);
}

void keyboard_state::add_bluetooth()
{
    enum text { bluetooth = 4005, about_it, switched_on, phone, pair, connected = 4022, not_connected };
    for (const char *name : {"bluetooth", "bluetooth_pair"}) // nobody finds the keyboard while it is off
        add_value(name, value_in(m_bluetooth, {.at = marqen_bluetooth::switched_on_at}));
    add_value("bluetooth_link", {value_in(m_bluetooth, {.at = marqen_bluetooth::connected_at}).get});
    m_panels.push_back(
        {.box = {bluetooth, about_it, "Bluetooth_Icon.png",
             {{.kind = plain_row::toggle,
                  .name = "bluetooth",
                  .text = switched_on,
                  .live_command = CSC_APPLY_SETTINGS},
                 {.kind = plain_row::reading,
                     .name = "bluetooth_link",
                     .text = phone,
                     .describe = [](int link) { return get_ui_text(link ? connected : not_connected); }},
                 {.kind = plain_row::button,
                     .name = "bluetooth_pair",
                     .text = pair,
                     .live_command = CSC_APPLY_SETTINGS}}}});
}

// Of several presets that are alike, the one that was chosen last is shown.
void keyboard_state::add_pressure_keys()
{
    using namespace pressure_keys;
    enum text {
        off = 745,
        title = 4024,
        about_it,
        preset,
        plain_key,
        gamepad_stick,
        in_two_stages,
        first_key,
        custom = 4231
    };
    QVector<QByteArray> &records = table(keyboard_item::pressure_keys);
    const auto chosen = std::make_shared<int>(0);
    add_value("pressure_preset",
        {.get =
                [=, this, &records](int profile) {
                    const auto fits = [&](int place) {
                        return is_in_use(records[profile], m_pressure_presets[profile][place]);
                    };
                    for (int place = 0; place < first_presets().size() && !fits(*chosen); ++place)
                        if (fits(place))
                            return place;
                    return fits(*chosen) ? *chosen : custom_preset;
                },
            .set =
                [=, this, &records](int profile, int place) {
                    use_preset(records[profile], m_pressure_presets[profile][ *chosen = place]);
                }});
    plain_box box = {title, about_it, "Pressure_Icon.png", {{plain_row::choice, "pressure_preset", preset}}};
    QVector<plain_row::option> &presets = box.rows[0].options;
    for (const QByteArray &one : first_presets())
        presets.append({.value = presets.size(), .suffix = name_of(one)});
    presets[0] = {0, off}; // this and the next are no names of games
    presets[custom_preset] = {custom_preset, custom};

    for (int key = 0; key < count; ++key) {
        const QByteArray name = QByteArray("pressure_") + names[key];
        add_value(name,
            {.get = value_in(records, {.at = mode_at(key)}).get,
                .set = [=, this, &records](int profile, int mode) {
                    set_mode(
                        records[profile], m_pressure_presets[profile][ *chosen = custom_preset], key, mode);
                }});
        box.rows.append({.kind = plain_row::choice,
            .name = name,
            .text = first_key + key,
            .options = {{plain, plain_key}, {stick, gamepad_stick}, {two_stages, in_two_stages}}});
    }
    m_panels.push_back({.box = box});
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
    case MSC_GET_BACK_COLOR:
        take_light(data, before);
        take_colors(before);
        break;
    case MSC_GET_BLUETOOTH_CONNECT:
        if (QByteArray now; read_all(data, now))
            take_over_changes(now, before.m_bluetooth, m_bluetooth);
        break;
    case MSC_MACRO_LIVE_RECORD:
        take_recording(data, before);
        break;
    }
}

void keyboard_state::take_light(const QByteArray &data, keyboard_state &known)
{
    const int profile = known.profile();
    QByteArray &before = known.table(keyboard_item::backlight)[profile];
    QByteArray now = before;
    QVector<vambo_orva_custom_mode_setting_t> zones;
    if (read_all(data, now, zones) && zones.size() == vambo_zones::count)
        take_over_changes(zones, known.m_zone_settings[profile], m_zone_settings[profile]);
    if (read_all(data, now) || !zones.isEmpty())
        take_over_changes(now, before, table(keyboard_item::backlight)[profile]);
}

// The user has turned the dial that gives all zones one colour: no part of another may stay in it.
void keyboard_state::take_colors(keyboard_state &known)
{
    const int profile = known.profile();
    const QByteArray &light = known.table(keyboard_item::backlight)[profile];
    for (int zone = 0; zone < vambo_zones::count; ++zone) {
        const int at = vambo_zones::red_at(zone);
        table(keyboard_item::backlight)[profile].replace(at, 4, light.mid(at, 4));
        const auto &now = known.m_zone_settings[profile][zone];
        auto &own = m_zone_settings[profile][zone];
        own = {own.effect, now.red, now.green, now.blue, now.alpha, own.speed, own.brightness};
    }
}

// The news hold the macros of all keys; only the recorded one is new.
void keyboard_state::take_recording(const QByteArray &data, keyboard_state &known)
{
    keyboard_records now(m_model);
    field_list fields;
    now.add_macro_fields(fields);
    record_reader in(data);
    if (!fields.read(in))
        return;
    for (int profile = 0; profile < now.m_macros.size(); ++profile)
        for (int key = 0; key < now.m_macros[profile].size(); ++key)
            if (const macro_data_t &macro = now.m_macros[profile][key];
                write_all(macro) != write_all(known.m_macros[profile][key]))
                for (keyboard_state *state : {&known, this}) {
                    state->let_play_macro(profile, key);
                    state->m_macros[profile][key] = macro;
                }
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
    m_custom.mend(m_custom.keys);
    if (!pressure_keys::mend_presets(m_pressure_presets))
        m_pressure_presets.fill(pressure_keys::first_presets());
}

std::unique_ptr<product_state> make_keyboard_state(int type)
{
    const keyboard_model *model = find_keyboard_model(type);
    return model ? std::make_unique<keyboard_state>(*model) : nullptr;
}
