#include "products/mice/radio_records.h"

#include "contracts/effect_setting.h"
#include "persistence/macro_sync.h"
#include "products/base/battery_table.h"
#include "products/base/computer_profiles.h"
#include "products/mice/mouse_keys.h"

#include <QtEndian>

namespace
{
QByteArray factory_settings(const radio_model &model, int profile)
{
    using namespace radio_setting;
    constexpr int stages[] = {400, 800, 1200, 1600, 3200};
    constexpr const char *profile_colors[] = {"c50bdc", "ffffff", "f40000", "51ff00", "f6ff39"};
    const auto hex = QByteArray::fromHex;

    QByteArray record = model.settings.empty();
    record.replace(model.dpi.enabled_at, 2, hex("1f 01"));
    for (int stage = 0; stage < dpi_stage_count; ++stage)
        model.dpi.set(record, stage, stages[stage]);
    record.replace(model.dpi.at + 10, 10, record.mid(model.dpi.at, 10)); // a second set, which nobody uses
    record.replace(polling_rate, 5, hex("03 0a 06 ff 0f"));

    QByteArray colors = hex("ffff00ff00 ffff00ff64");
    if (profile == 0)
        colors += hex("ffff00ff32 ffff00ff64").repeated(2);
    colors = (colors + hex("ff00000000").repeated(5)).left(model.leds * led_size);
    colors += hex("01ff") + hex(profile_colors[profile]);
    return record.replace(leds, colors.size(), colors);
}

QByteArray with_codes(const radio_model &model, QByteArray buttons, const QMap<quint16, quint16> &new_codes)
{
    for (int button = 0; button < model.button.count; ++button) {
        char *place = buttons.data() + model.button.place_of(button) + 2;
        const quint16 code = qFromLittleEndian<quint16>(place);
        qToLittleEndian(new_codes.value(code, code), place);
    }
    return buttons;
}
} // namespace

radio_records::radio_records(const radio_model &model)
    : m_macros(profile_count, QVector<macro_data_t>(model.button.count))
    , m_extras(five_of(QByteArray::fromHex("86 00 00")))
    , m_common_colors(35, 0)
    , m_lift_off(QByteArray::fromHex("0f 06 00 00 00 00"))
    , m_wireless(QByteArray::fromHex("01 03 00 00 00 00 01 01 01 01 00 00 01 00"))
    , m_debounce(model.debounce.empty())
    , m_custom_colors(five_of(m_common_colors))
    , m_sync_lighting(profile_count)
    , m_sync_lighting_effect(profile_count, page_effect::color_wave)
    , m_custom_colors_enable(profile_count)
{
    QByteArray buttons = model.buttons.empty();
    radio_key_table(model).write_factory([&buttons](int) -> QByteArray & { return buttons; });
    m_buttons = five_of(buttons);
    for (int profile = 0; profile < profile_count; ++profile)
        m_settings.append(factory_settings(model, profile));
    number_macros();
}

void radio_records::add_fields(const radio_model &model, field_list &fields, bool with_debounce)
{
    constexpr field_options told = {.comes_back = false};
    fields.add(m_buttons, {.part = "buttons"});
    fields.add(m_settings, {.part = "settings"});
    fields.add(m_lift_off);
    fields.add(m_is_reachable, told);
    if (model.has_dock) {
        fields.add(m_is_docked, told);
        fields.add(m_custom_colors, {.part = "colors"});
    } else {
        fields.add(m_common_colors, {.part = "colors"});
    }
    fields.add(m_macros, {.part = "macros"});
    fields.add(m_wireless);
    fields.add(m_extras, {.part = "extra"});
    fields.add(m_battery_level, told);
    if (with_debounce)
        fields.add(m_debounce);
    if (model.has_dock) {
        fields.add(m_sync_lighting, {.part = "flag_a"});
        fields.add(m_sync_lighting_effect, {.part = "value_b"});
        fields.add(m_custom_colors_enable, {.part = "flag_c"});
    }
}

void radio_records::add_stored_fields(const radio_model &model, field_list &fields)
{
    fields.add(m_extras, {.key = "m_extra_settings"});
    fields.add(m_wireless, {.key = "m_wireless_settings"});
    if (!model.is_kept_on_computer)
        return fields.add(m_common_colors, {.key = "CustomColors"});
    fields.add(m_custom_colors, {.key = "CustomColors"});
    fields.add(m_sync_lighting, {.key = "Sync_lighting"});
    fields.add(m_sync_lighting_effect, {.key = "Sync_lighting_effect"});
    fields.add(m_custom_colors_enable, {.key = "CustomColorsEnable"});
    fields.add(m_settings, {.key = "m_main_setting"});
    fields.add(m_buttons, {.key = "m_btn_settings"});
    fields.add(m_debounce, {.key = "m_btn_debounce"});
    fields.add(m_lift_off, {.key = "m_hrx_setting"});
    fields.add(m_macros, {.key = "m_key_macro_data"});
}

void radio_records::number_macros()
{
    for (int profile = 0; profile < m_macros.size(); ++profile)
        for (int button = 0; macro_data_t & macro : m_macros[profile]) {
            macro.profile = quint8(profile);
            macro.key_index = quint8(++button);
        }
}

void radio_records::join_macro_list(const radio_model &model, int profile, QVector<macro_group_t> &list)
{
    for (int button = 0; button < model.button.count; ++button)
        if (macro_data_t &macro = m_macros[profile][button];
            model.button.plays_macro(m_buttons[profile], button) && macro.member_name[0])
            sync_macro_to_database(list, macro);
}

int radio_records::battery_minutes_left(const radio_model &model, int profile, int percent) const
{
    const QString group = m_wireless[radio_wireless::power_saving]
        ? "B_50"
        : brightness_group(quint8(m_settings[profile][radio_setting::brightness]));
    return battery_minutes(
        model.battery_table, group.isEmpty() ? "B_0" : group, std::min(percent / 10 + 1, 10));
}

bool radio_records::plays_macros(const radio_model &model, int profiles) const
{
    for (const QByteArray &buttons : m_buttons.mid(0, profiles))
        for (int button = 0; button < model.button.count; ++button)
            if (model.button.plays_macro(buttons, button))
                return true;
    return false;
}

QByteArray with_mouse_buttons(const radio_model &model, QByteArray buttons)
{
    return with_codes(model, buttons, {{0x0314, 0x0106}, {0x0315, 0x0105}});
}

QByteArray with_browser_keys(const radio_model &model, QByteArray buttons)
{
    return with_codes(model, buttons, {{0x0106, 0x0314}, {0x0105, 0x0315}});
}
