#pragma once

#include "contracts/menus.h"
#include "foundation/listener.h"

#include <QHash>
#include <QList>

class menu_row;

// What every kind of menu entry keeps, and its rows in the menus that show it now.
class menu_item_c : public menu_item_i, public listener_mgr_i
{
public:
    virtual ~menu_item_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<menu_item_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }

    menu_i *parent_menu() override { return m_parent; }
    QString text() override { return m_text; }
    QString tip_text() override { return m_tip_text; }
    interface_i *client() override { return m_client; }
    int value() override { return m_value; }
    bool is_visible() override { return m_visible; }
    bool has_icon() override { return m_has_icon; }
    bool is_checked() override { return m_checked; }
    bool is_searchable() override { return m_searchable; }
    bool is_enabled() override { return m_enabled; }
    int height() override { return 25; }

    void set_parent_menu(menu_i *menu) override { m_parent = menu; }
    void set_search_host(menu_i *) override { } // no entry here has a use for it
    void set_text(const QString &text) override { m_text = text; }
    void set_tip_text(const QString &text) override { m_tip_text = text; }
    void set_icons(const QString &normal, const QString &checked, const QString &highlighted) override;
    void set_client(interface_i *client) override { m_client = client; }
    void set_value(int value) override { m_value = value; }
    void set_visible(bool visible) override { m_visible = visible; }
    void set_has_icon(bool has_icon) override { m_has_icon = has_icon; }
    void set_checked(bool checked) override;
    void set_searchable(bool searchable) override { m_searchable = searchable; }
    void set_enabled(bool enabled) override { m_enabled = enabled; }

    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }

    void attach_to_row(QWidget *row) override;
    void detach_from_row(QWidget *row) override;

    QString icon(bool highlighted) const; // for the state of the entry
    virtual void on_clicked() { }

protected:
    listener_list m_listeners;
    QHash<QWidget *, menu_row *> m_rows;

private:
    interface_i *m_client = nullptr;
    menu_i *m_parent = nullptr;
    QString m_text;
    QString m_tip_text;
    QString m_normal_icon;
    QString m_checked_icon;
    QString m_highlighted_icon;
    int m_value = 0;
    bool m_visible = true;
    bool m_has_icon = false;
    bool m_checked = false;
    bool m_searchable = true;
    bool m_enabled = true;
};

// The entries of a menu. The window that shows them is a menu_window.
class menu_c : public menu_item_c, public menu_i
{
public:
    ~menu_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<menu_item_i, menu_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }
    bool is_visible() override;

    void add_item(menu_item_i *item) override;
    int add_separator() override;
    void clear() override;
    void remove_item(menu_item_i *item) override;
    int count() override { return m_items.size(); }
    menu_item_i *item_at(int index) override { return m_items.value(index); }
    int index_of(menu_item_i *item) override { return item ? m_items.indexOf(item) : -1; }
    bool show_when_empty() override { return m_show_when_empty; }
    void set_show_when_empty(bool on) override { m_show_when_empty = on; }
    int width() override { return m_width; }
    bool is_auto_width() override { return m_auto_width; }
    void set_width(int width) override;
    void set_auto_width(bool on) override { m_auto_width = on; }

    void notify_shown() { m_listeners.notify(&menu_listener_i::on_menu_shown, static_cast<menu_i *>(this)); }
    void notify_closed()
    {
        m_listeners.notify(&menu_listener_i::on_menu_closed, static_cast<menu_i *>(this));
    }
    const QList<menu_item_i *> &items() const { return m_items; }
    int configured_width() const { return m_width; }

protected:
    virtual void on_remove_item(menu_item_i *) { }

private:
    QList<menu_item_i *> m_items;
    int m_width = 100;
    bool m_auto_width = true;
    bool m_show_when_empty = true;
};

class separator_menu_item_c final : public menu_item_c, public menu_separator_i
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<menu_item_i, menu_separator_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }
    int height() override { return 2; }
    void attach_to_row(QWidget *row) override;
};
