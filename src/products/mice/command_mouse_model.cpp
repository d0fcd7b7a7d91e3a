#include "products/mice/command_mouse_model.h"

#include "products/mice/mouse_keys.h"

wireless_records::wireless_records(const command_mouse_model &model, int type)
    : m_wireless(model.wireless.size, 0)
    , m_level(qint8(model.first_level))
    , m_is_linked(type != model.receiver)
{
}

void wireless_records::add_wireless_fields(
    const command_mouse_model &model, mouse_records &records, profile_setting_t &profile, field_list &fields)
{
    if (model.add_fields)
        model.add_fields(records, m_wireless, profile, fields);
    else
        fields.add(m_wireless, {.key = "m_wireless_settings"});
    if (model.mouse.debounce.size) {
        records.m_debounce[0] = 1;
        fields.add(records.m_debounce, {.key = "m_Btn_debounce"});
    }
    if (!model.receiver)
        return;
    for (field_list *list : {&fields, &m_news}) {
        list->add(m_level, {.comes_back = false});
        if (model.tells_signal)
            list->add(m_signal, {.comes_back = false});
        list->add(m_is_linked, {.comes_back = false});
    }
}

key_layout command_mouse_model::layout() const
{
    std::vector<mouse_part> parts;
    std::ranges::transform(buttons, std::back_inserter(parts), &button::part);
    return mouse_layout(parts);
}

key_table command_mouse_model::keys() const
{
    const auto is_offered = [this](const function_row &row) {
        return row.code == function_code::edit_timers || (row.mouse_byte && has_function(row.code));
    };
    key_table table{.coding = key_table::words,
        .functions = functions_where(is_offered),
        .macro_modes = macro_modes,
        .flip_shift_code = 0x0A01,
        .keeps_clicks = true};
    for (int index = 0; const auto &[part, function] : buttons) {
        const auto entry = [&](int slot, quint16 factory) {
            return key_entry{0, mouse.button.place_of(slot), slot, {factory}, index < macro_buttons};
        };
        table.keys.push_back({.id = index + 1,
            .primary = entry(index, function),
            .second = entry(index + mouse.button.count / 2, function_code::none),
            .takes = part == mouse_part::wheel_up || part == mouse_part::wheel_down ? wheel_takes : nullptr});
        ++index;
    }
    return table;
}
