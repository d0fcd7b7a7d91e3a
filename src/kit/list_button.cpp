#include "kit/list_button.h"

#include "foundation/ui_text.h"
#include "kit/host.h"

list_button::list_button(const QString &name, const QVector<entry> &entries)
{
    setObjectName(name);
    setFixedHeight(26);
    setProperty("look", "drop_down");
    setProperty("font_role", "EurostileHea 14");
    setProperty("elide_mode", Qt::ElideRight);
    m_list.init(this, this);
    m_list.set_current_item(entries.value(0).id);
    set_entries(entries);
    attach_to_host(this);
}

void list_button::set_entries(const QVector<entry> &entries)
{
    m_entries = entries;
    m_list.clear_items();
    for (const entry &one : entries) {
        m_list.add_item({}, one.icon, one.icon, one.id, 0);
        if (!one.icon.isEmpty())
            m_list.set_icon_size(20, 20);
    }
    retranslate();
}

void list_button::retranslate()
{
    for (const entry &one : std::as_const(m_entries)) {
        const QString text = one.text ? get_ui_text(one.text) : QString();
        m_list.set_item_text(one.id, text.contains("%1") ? text.arg(one.suffix) : text + one.suffix);
    }
    show_entry(m_list.current_item());
}

void list_button::show_entry(int id)
{
    m_list.set_current_item(id);
    setText(m_list.item_text(id));
}
