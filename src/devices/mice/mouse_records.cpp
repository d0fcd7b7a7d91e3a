#include "devices/mice/mouse_records.h"

#include "contracts/profile_records.h"

mouse_records::mouse_records(const mouse_model &model)
    : m_settings(model.settings.empty_set(model.one_profile ? 1 : profile_count))
    , m_extra(model.extra.size ? model.extra.empty() : QByteArray())
{
    if (model.side_buttons.size)
        m_side_buttons = model.side_buttons.empty_set();
    if (!model.buttons.size)
        return;
    m_buttons = model.buttons.empty_set();
    for (int profile = 0; profile < profile_count; ++profile) {
        m_macros.append(QVector<macro_data_t>(model.button_count));
        for (int button = 0; button < model.button_count; ++button) {
            m_macros[profile][button].profile = quint8(profile);
            m_macros[profile][button].key_index = quint8(button);
        }
    }
}

void mouse_records::add_fields(const mouse_model &model, field_list &fields)
{
    const auto stored = [&model](const char *key) {
        return field_options{.key = model.is_kept_on_computer ? key : nullptr};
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
            fields.add(m_buttons, stored("btn_setting"));
            break;
        case mouse_item::settings:
            fields.add(m_settings, stored("main_setting"));
            break;
        case mouse_item::extra:
            if (model.extra.size)
                fields.add(m_extra);
            break;
        case mouse_item::custom_colors:
            fields.add(m_custom_colors, {.key = "CustomColors"});
            break;
        case mouse_item::macros:
            fields.add(m_macros, stored("btn_macro_data"));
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
        }
}
