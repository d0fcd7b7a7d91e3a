#include "products/mice/mouse_records.h"

#include "contracts/profile_records.h"

mouse_records::mouse_records(const mouse_model &model)
    : m_settings(model.settings.empty_set(model.one_profile ? 1 : profile_count))
    , m_custom_colors(model.color_size, 0)
    , m_extra(model.extra.empty())
    , m_debounce(model.debounce.empty())
{
    if (model.side_buttons.size)
        m_side_buttons = model.side_buttons.empty_set();
    for (QByteArray &record : m_settings)
        for (const auto &[at, value] : model.presets)
            if (at)
                record[at] = char(value);
    if (!model.buttons.size)
        return;

    m_buttons = model.buttons.empty_set();
    if (model.button.macros == macro_kind::keys)
        m_macros.fill(QVector<macro_data_t>(model.button.count), profile_count);
    else
        m_unit_macros.fill(QVector<mouse_macro_info_t>(model.button.count), profile_count);
    each_macro([](int profile, int button, auto &macro) {
        macro.profile = quint8(profile);
        if constexpr (requires { macro.key_index; })
            macro.key_index = quint8(button);
        else
            macro.button = quint8(button + 1);
    });

    if (model.light.record_size) {
        QByteArray light(model.light.record_size, 0);
        light[0] = light[4] = light[9] = char(255);
        light[8] = char(0x80);
        m_lights.fill(light, profile_count);
    }
}

void mouse_records::add_fields(const mouse_model &model, field_list &fields)
{
    // Mice that play macros themselves have names of their own in the settings file.
    const auto stored = [&model](const char *key, const char *own_key) {
        const bool plays_macros = model.button.macros != macro_kind::keys;
        return field_options{.key = !model.is_kept_on_computer ? nullptr : plays_macros ? own_key : key};
    };
    const auto mend_sizes = [size = model.side_buttons.size](QVector<QByteArray> &read) {
        for (QByteArray &record : read)
            record = record.leftJustified(size, 0, true);
        return true;
    };
    for (const mouse_item item : model.items)
        switch (item) {
        case mouse_item::none:
            break;
        case mouse_item::buttons:
            fields.add(m_buttons, stored("btn_setting", "m_btn_setting"));
            break;
        case mouse_item::settings:
            fields.add(m_settings, stored("main_setting", "m_main_setting"));
            break;
        case mouse_item::extra:
            if (model.extra.size)
                fields.add(m_extra);
            break;
        case mouse_item::custom_colors:
            fields.add(m_custom_colors, {.key = "CustomColors"});
            break;
        case mouse_item::macros:
            if (model.button.macros == macro_kind::keys)
                fields.add(m_macros, stored("btn_macro_data", nullptr));
            else
                fields.add(m_unit_macros, stored(nullptr, "m_macro_info"));
            break;
        case mouse_item::custom_scroll:
            fields.add(m_custom_scroll, {.key = "custom_scroll_enable"});
            break;
        case mouse_item::side_button_library:
            fields.add(m_side_button_library, {.key = "SideButtonEx", .any_length = true}, mend_sizes);
            break;
        case mouse_item::side_buttons:
            fields.add(m_side_buttons);
            break;
        case mouse_item::sub_settings:
            fields.add(m_sub_settings, {.key = "sub_setting"});
            break;
        case mouse_item::debounce:
            fields.add(m_debounce);
            break;
        case mouse_item::lights:
            fields.add(m_lights, {.key = "APLedInfos"});
            break;
        }
}
