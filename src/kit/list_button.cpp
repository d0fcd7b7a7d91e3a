#include "kit/list_button.h"

list_button::list_button(const QString &name)
{
    setObjectName(name);
    setFixedHeight(26);
    setProperty("look", "drop_down");
    setProperty("font_role", "EurostileHea 14");
    setProperty("elide_mode", Qt::ElideRight);
    m_list.init(this, this);
    m_list.set_icon_size(20, 20);
}

void list_button::set_entries(const QVector<entry> &entries)
{
    const int shown = m_list.current_item();
    m_list.clear_items();
    for (const entry &one : entries)
        m_list.add_item(one.text, one.icon, one.icon, one.id, 0);
    show_entry(shown);
}

void list_button::show_entry(int id)
{
    m_list.set_current_item(id);
    setText(m_list.item_text(id));
}
