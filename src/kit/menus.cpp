#include "kit/menus.h"

#include "kit/menu_row.h"

standard_menu_c::standard_menu_c(bool searches)
    : m_window(std::make_unique<menu_window>(this, searches))
{
}

standard_menu_c::~standard_menu_c()
{
    close_menu();
}

void standard_menu_c::set_highlight(bool on)
{
    for (menu_row *row : qAsConst(m_rows))
        row->set_highlighted(on);
}

void standard_menu_c::popup(QPoint global_position)
{
    m_window->open_at(global_position);
}

void standard_menu_c::popup_below(QAbstractButton *button)
{
    if (!button)
        return;
    m_window->open_over(button);
}

// The parent is the menu above or, when the user has opened this one with the keys, its row there.
void standard_menu_c::popup_as_child(QPoint global_position, QWidget *parent)
{
    popup(global_position);
    if (parent && !parent->isWindow())
        m_window->take_keys_of(parent);
}

void standard_menu_c::close_menu()
{
    m_window->close_tree();
}

void standard_menu_c::close_later(menu_item_i *)
{
    QTimer::singleShot(10, m_window.get(), [this] {
        if (!is_hovered())
            close_menu();
    });
}

void standard_menu_c::choose(menu_item_i *item)
{
    if (menu_i *parent = parent_menu())
        parent->choose(item);
    close_menu();
}

void standard_menu_c::set_header(bool is_framed)
{
    m_header = is_framed ? framed : flat;
    m_window->set_header_style(is_framed ? QFont::StyleNormal : QFont::StyleItalic);
}

void btn_menu_item_c::on_clicked()
{
    QTimer::singleShot(10, &m_alive, [this] {
        if (auto *listener = query<menu_button_item_client_i>(client()))
            listener->clicked(this);
    });
    if (menu_i *parent = parent_menu())
        parent->choose(this);
}

menu_item_i *create_btn_menu_item(menu_i *parent, const QString &text, int id, int data,
    menu_button_item_client_i *client, int value, bool has_icon, const QString &normal_icon,
    const QString &checked_icon, const QString &highlighted_icon)
{
    if (!parent)
        return nullptr;
    auto *item = new btn_menu_item_c;
    item->set_text(text);
    item->set_client(client);
    item->set_value(value);
    item->set_has_icon(has_icon);
    item->set_icons(normal_icon, checked_icon, highlighted_icon);
    item->set_id(id);
    item->set_data(data);
    parent->add_item(item);
    return item;
}

menu_i *create_standard_menu(menu_i *parent, const QString &text, const QString &tip_text, bool has_icon,
    const QString &normal_icon, const QString &checked_icon, const QString &highlighted_icon)
{
    if (!parent)
        return nullptr;
    auto *menu = new standard_menu_c;
    parent->add_item(menu);
    menu->set_text(text);
    menu->set_has_icon(has_icon);
    menu->set_icons(normal_icon, checked_icon, highlighted_icon);
    menu->set_tip_text(tip_text);
    return menu;
}
