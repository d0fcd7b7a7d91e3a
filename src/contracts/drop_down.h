#pragma once

#include "foundation/interface.h"

#include <QString>

class QWidget;
class combobox_fm_i;

class combobox_fm_client_i : public interface_i
{
public:
    static constexpr guid iid{"{8AC35E40-42AC-493A-9E42-9F93ECB66330}"};

    virtual void on_selection_changed(combobox_fm_i *sender, int id) = 0; // the user picked an entry
};

// A list that opens over a push button of the caller (component::drop_down, component::upward_drop_down).
// The caller writes the first text onto the button; every later pick does it. Entries are found by their
// id; changes made while the list is closed show when it opens. Unknown ids answer "", 0 or false.
class combobox_fm_i : public interface_i
{
public:
    static constexpr guid iid{"{8041D87A-AF1A-4552-BE7C-E68F7E95140C}"};

    virtual void init(QWidget *button, combobox_fm_client_i *client) = 0;
    virtual void set_current_item(int id) = 0; // tells no client
    virtual void set_icon_size(int width, int height) = 0;
    virtual void set_item_text(int id, const QString &text) = 0;
    virtual void set_icon_spacing(int spacing) = 0; // between picture and text
    virtual QString item_icon(int id) = 0;
    virtual QString item_hover_icon(int id) = 0;
    virtual int item_count() = 0;
    virtual int current_item() = 0; // -1 at first
    virtual QString item_text(int id) = 0;
    virtual int item_data_at(int index) = 0;
    virtual int item_data(int id) = 0;

    // Both answer the entry's id; -1 asks for the smallest free one. Icons are resource paths, or empty.
    virtual int add_item(
        const QString &text, const QString &icon, const QString &hover_icon, int id, int data) = 0;
    virtual int insert_item(int before_id, const QString &text, const QString &icon,
        const QString &hover_icon, int id, int data) = 0;

    virtual void remove_item(int id) = 0;
    virtual void clear_items() = 0;
    virtual bool is_item_visible(int id) = 0;
    virtual bool is_item_enabled(int id) = 0;
    virtual void set_item_visible(int id, bool visible) = 0;
    virtual void set_item_enabled(int id, bool enabled) = 0;
    virtual void set_elide_items(bool elide) = 0;
};
