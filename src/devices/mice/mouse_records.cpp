#include "devices/mice/mouse_records.h"

#include "contracts/profile_records.h"

mouse_records::mouse_records(const mouse_model &model)
    : m_settings(model.settings.empty_set(model.one_profile ? 1 : profile_count))
    , m_extra(model.extra.empty())
{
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

void mouse_records::add_fields(field_list &fields)
{
    const bool has_buttons = !m_buttons.isEmpty();
    if (has_buttons)
        fields.add(m_buttons);
    fields.add(m_settings);
    if (has_buttons) {
        fields.add(m_custom_colors, {.key = "CustomColors"});
        fields.add(m_macros);
    }
    if (!m_extra.isEmpty())
        fields.add(m_extra);
}
