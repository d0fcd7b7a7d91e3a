#include "kit/menu_model.h"

#include "kit/menu_row.h"
#include "kit/place.h"

#include <QWidget>

menu_item_c::~menu_item_c()
{
    for (menu_row *row : qAsConst(m_rows))
        row->discard();
}

void menu_item_c::attach_to_row(QWidget *row)
{
    if (row && !m_rows.contains(row))
        m_rows[row] = new menu_row(this, row);
}

void menu_item_c::detach_from_row(QWidget *row)
{
    if (menu_row *shown = m_rows.take(row))
        shown->discard();
}

void menu_item_c::set_icons(const QString &normal, const QString &checked, const QString &highlighted)
{
    m_normal_icon = normal;
    m_checked_icon = checked;
    m_highlighted_icon = highlighted;
}

QString menu_item_c::icon(bool highlighted) const
{
    return highlighted ? m_highlighted_icon : m_checked ? m_checked_icon : m_normal_icon;
}

void menu_item_c::set_checked(bool checked)
{
    m_checked = checked;
    if (menu_item_i *above = query<menu_item_i>(m_parent))
        above->set_checked(checked);
}

menu_c::~menu_c()
{
    for (menu_item_i *item : qAsConst(m_items))
        item->release();
}

bool menu_c::is_visible()
{
    if (!menu_item_c::is_visible())
        return false;
    for (menu_item_i *item : qAsConst(m_items))
        if (!query<menu_separator_i>(item) && item->is_visible())
            return true;
    return m_show_when_empty;
}

void menu_c::add_item(menu_item_i *item)
{
    if (!item || m_items.contains(item))
        return;
    item->set_parent_menu(this);
    m_items.append(item);
    if (menu_i *menu = query<menu_i>(item))
        menu->set_width(m_width);
}

int menu_c::add_separator()
{
    add_item(new separator_menu_item_c);
    return m_items.size() - 1;
}

void menu_c::clear()
{
    for (menu_item_i *item : qAsConst(m_items))
        on_remove_item(item);
    m_items.clear();
}

void menu_c::remove_item(menu_item_i *item)
{
    if (!item)
        return;
    on_remove_item(item);
    m_items.removeOne(item);
}

void menu_c::set_width(int width)
{
    m_width = width;
    for (menu_item_i *item : qAsConst(m_items))
        if (menu_i *menu = query<menu_i>(item))
            menu->set_width(width);
}

void separator_menu_item_c::attach_to_row(QWidget *row)
{
    if (!row)
        return;
    auto *line = new QWidget(row);
    line->setProperty("look", "divider");
    line->setFixedHeight(1);
    fill_place(row, line);
    row->layout()->setContentsMargins(4, 0, 4, 0);
}
