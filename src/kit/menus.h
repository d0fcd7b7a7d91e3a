#pragma once

#include "kit/menu_window.h"

// A menu with its window. As an entry of another menu it is a row with an arrow.
class standard_menu_c : public menu_c, public standard_menu_i
{
public:
    explicit standard_menu_c(bool searches = false);
    ~standard_menu_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<menu_item_i, menu_i, standard_menu_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }

    int width() override { return m_window->width(); }
    void set_highlight(bool on) override;
    bool is_open() override { return m_window->isVisible(); }
    bool is_hovered() override { return m_window->is_hovered(); }
    void popup(QPoint global_position) override;
    void popup_below(QAbstractButton *button) override;
    void popup_as_child(QPoint global_position, QWidget *parent) override;
    void close_menu() override;
    void close_later(menu_item_i *) override;
    void choose(menu_item_i *item) override;

    void set_framed_header() override { set_header(true); }
    void set_flat_header() override { set_header(false); }
    bool is_framed_header() override { return m_header == framed; }
    bool is_flat_header() override { return m_header == flat; }

protected:
    void on_remove_item(menu_item_i *item) override { m_window->drop_entry(item); }

private:
    void set_header(bool is_framed);

    enum { none, framed, flat } m_header = none;
    std::unique_ptr<menu_window> m_window;
};

class btn_menu_item_c final : public menu_item_c, public menu_button_item_i
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<menu_button_item_i, menu_item_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }
    void on_clicked() override;

    int id() override { return m_id; }
    int data() override { return m_data; }
    void set_data(int data) override { m_data = data; }
    void set_id(int id) override { m_id = id; }

private:
    int m_id = -1;
    int m_data = 0;
    QObject m_alive;
};

// Make an entry and add it to a menu, which owns it. Icons are resource paths.
menu_item_i *create_btn_menu_item(menu_i *parent, const QString &text, int id, int data = 0,
    menu_button_item_client_i *client = nullptr, int value = 0, bool has_icon = false,
    const QString &normal_icon = {}, const QString &checked_icon = {}, const QString &highlighted_icon = {});
menu_i *create_standard_menu(menu_i *parent, const QString &text, const QString &tip_text = {},
    bool has_icon = false, const QString &normal_icon = {}, const QString &checked_icon = {},
    const QString &highlighted_icon = {});
