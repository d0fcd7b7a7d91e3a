#include "modules/product_pages/setting_panel.h"

int setting_panel::get(const QByteArray &name)
{
    const product_value *value = state().find_value(name);
    if (!value)
        return 0;
    m_shown_values += name;
    return value->get(state().profile());
}

void setting_panel::set(const QByteArray &name, int number)
{
    if (const product_value *value = state().find_value(name); value && value->set)
        value->set(state().profile(), number);
}

void setting_panel::reset()
{
    for (const QByteArray &name : std::as_const(m_shown_values))
        set(name, state().find_value(name)->factory);
    refresh();
}
