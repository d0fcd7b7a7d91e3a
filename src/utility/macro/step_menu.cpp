#include "utility/macro/step_menu.h"

#include "foundation/log.h"
#include "foundation/ui_text.h"
#include "utility/macro/step_view.h"

namespace
{
constexpr int button_count = 3;

const struct mouse_event {
    int text;
    QVector<macro_key_info_t::action> actions;
} mouse_events[] = {
    {563, {macro_key_info_t::press}},
    {562, {macro_key_info_t::release}},
    {5660, {macro_key_info_t::press, macro_key_info_t::release}},
};
constexpr int events_of_a_button = std::size(mouse_events);
} // namespace

step_menu::step_menu(macro_steps &steps, QObject *parent)
    : QObject(parent)
    , m_steps(steps)
{
    connect(&steps, &macro_steps::changed, this, [this] {
        if (m_menu)
            m_menu->close_menu();
    });
}

void step_menu::open(int step, int new_delay, QPoint global_position)
{
    m_step = step;
    m_new_delay = new_delay;
    const auto add = [this](int text, entry id, bool enabled) {
        create_btn_menu_item(m_menu.get(), get_ui_text(text), id, 0, this)->set_enabled(enabled);
    };
    const bool may_insert = step >= 0 && m_steps.has_room_for(1);
    m_menu = std::make_unique<standard_menu_c>();
    add(559, record_before, may_insert);
    add(560, record_after, may_insert);
    add(561, insert_delay, m_steps.is_key(step) && m_steps.is_key(step - 1));
    add_mouse_entries();
    add(567, delete_step, step >= 0);
    m_menu->popup(global_position);
}

void step_menu::add_mouse_entries()
{
    menu_i *buttons = create_standard_menu(m_menu.get(), get_ui_text(566));
    int id = first_mouse_entry;
    for (int button = 0; button < button_count; ++button) {
        menu_i *events = create_standard_menu(buttons, get_step_key_name(macro_key_info_t::left + button));
        for (const mouse_event &event : mouse_events)
            create_btn_menu_item(events, get_ui_text(event.text), id++, 0, this)
                ->set_enabled(m_steps.has_room_for(event.actions.size()));
    }
}

void step_menu::clicked(menu_button_item_i *item)
{
    switch (item->id()) {
    case record_before:
        write_log(QString("Macro record: Start record before index : %1").arg(m_step), false);
        emit recording_wanted(m_step);
        break;
    case record_after:
        write_log(QString("Macro record: Start record after index : %1").arg(m_step + 1), false);
        emit recording_wanted(m_step + 1);
        break;
    case insert_delay:
        write_log("Macro record: Insert delay", false);
        m_steps.insert_delay(m_step, m_new_delay);
        break;
    case delete_step:
        m_steps.remove(m_step);
        break;
    default:
        insert_mouse_event(item->id());
    }
}

void step_menu::insert_mouse_event(int id)
{
    const auto [button, event] = std::div(id - first_mouse_entry, events_of_a_button);
    int index = m_step < 0 ? m_steps.count() : m_step;
    for (const macro_key_info_t::action action : mouse_events[event].actions) {
        write_log(action == macro_key_info_t::press ? "Macro record: Insert mouse down"
                                                    : "Macro record: Insert mouse up",
            false);
        m_steps.insert_key(index++, macro_key_info_t::left + button, action);
    }
}
