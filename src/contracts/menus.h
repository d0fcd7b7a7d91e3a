#pragma once

#include "foundation/interface.h"

#include <QPoint>
#include <QString>

class QAbstractButton;
class QWidget;
class menu_i;

// One entry of a menu: a button, a separator or a whole sub-menu. The menu that shows it gives it a row
// widget to put its presentation into, and takes the row back later.
class menu_item_i : public interface_i
{
public:
    static constexpr guid iid{"{D66E738D-C660-41C5-8FFD-BFFDF15D656B}"};

    virtual menu_i *parent_menu() = 0;
    virtual QString text() = 0;
    virtual QString tip_text() = 0;
    virtual interface_i *client() = 0;
    virtual int value() = 0;
    virtual bool is_visible() = 0;
    virtual bool has_icon() = 0;
    virtual bool is_checked() = 0;
    virtual bool is_searchable() = 0;
    virtual int height() = 0;

    virtual void set_parent_menu(menu_i *menu) = 0;
    virtual void set_search_host(menu_i *menu) = 0; // the search menu that lists the entry now
    virtual void set_text(const QString &text) = 0;
    virtual void set_tip_text(const QString &text) = 0;
    virtual void set_icons(const QString &normal, const QString &checked, const QString &highlighted) = 0;
    virtual void set_client(interface_i *client) = 0; // asked for menu_button_item_client_i at each click
    virtual void set_value(int value) = 0;
    virtual void set_visible(bool visible) = 0;
    virtual void set_has_icon(bool has_icon) = 0;
    virtual void set_checked(bool checked) = 0; // the menus above take the same value
    virtual void set_searchable(bool searchable) = 0;

    virtual void attach_to_row(QWidget *row) = 0;
    virtual void detach_from_row(QWidget *row) = 0;

    virtual bool is_enabled() = 0;
    virtual void set_enabled(bool enabled) = 0;
};

// An ordered list of entries that it owns, and the window that shows them (component::standard_menu,
// component::search_menu). A menu answers menu_item_i too: added to another menu it is its sub-menu.
class menu_i : public interface_i
{
public:
    static constexpr guid iid{"{92DF3425-87B5-4C53-A702-1C41AF7A235D}"};

    virtual void add_item(menu_item_i *item) = 0;
    virtual int add_separator() = 0; // its index
    virtual void clear() = 0; // the entries go back to the caller
    virtual void remove_item(menu_item_i *item) = 0; // likewise
    virtual int count() = 0;
    virtual menu_item_i *item_at(int index) = 0;
    virtual int index_of(menu_item_i *item) = 0;

    virtual int width() = 0;
    virtual bool is_auto_width() = 0;
    virtual void set_width(int width) = 0; // sub-menus take the same value
    virtual void set_auto_width(bool on) = 0;
    virtual void set_highlight(bool on) = 0; // of the rows that show this menu in its parent
    virtual bool is_open() = 0;
    virtual bool is_hovered() = 0;
    virtual bool show_when_empty() = 0;
    virtual void set_show_when_empty(bool on) = 0;

    virtual void popup(QPoint global_position) = 0;
    virtual void popup_below(QAbstractButton *button) = 0; // over the button, under a header with its text
    virtual void popup_as_child(QPoint global_position, QWidget *parent) = 0;
    virtual void close_menu() = 0;
    virtual void close_later(menu_item_i *item) = 0;
    virtual void choose(menu_item_i *item) = 0; // closes every menu up to the root
};

class menu_separator_i : public interface_i
{
public:
    static constexpr guid iid{"{C5641D05-C881-4DF6-89E1-848E56391B74}"};
};

// How the header of a menu over a button looks.
class standard_menu_i : public interface_i
{
public:
    static constexpr guid iid{"{639655C2-04F2-40F0-9C75-D1E2A8EAEE06}"};

    virtual void set_framed_header() = 0;
    virtual void set_flat_header() = 0;
    virtual bool is_framed_header() = 0;
    virtual bool is_flat_header() = 0;
};

// An entry that can be clicked (component::menu_button_item).
class menu_button_item_i : public interface_i
{
public:
    static constexpr guid iid{"{8246ED08-D463-4A12-A570-264E9DBA57E3}"};

    virtual int id() = 0;
    virtual int data() = 0;
    virtual void set_data(int data) = 0;
    virtual void set_id(int id) = 0;
};

class menu_button_item_client_i : public interface_i
{
public:
    static constexpr guid iid{"{BE83E257-0B83-4DB8-A82C-7483A1108E6A}"};

    virtual void clicked(menu_button_item_i *item) = 0; // the menus are closed by then
};

// Attached to a menu through its listener_mgr_i.
class menu_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{81551E55-9041-437A-A832-E5DD4B479195}"};

    virtual void on_menu_shown(menu_i *menu) = 0;
    virtual void on_menu_closed(menu_i *menu) = 0;
};

// Marks clients that own menus.
class menu_item_client_i : public interface_i
{
public:
    static constexpr guid iid{"{31E5698A-1EE1-4F99-80CD-1A25F9DC1109}"};
};
