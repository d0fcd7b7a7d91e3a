#pragma once

#include "kit/menus.h"
#include "utility/macro/macro_steps.h"

// What a right click offers for a step of a macro, or beside the steps.
class step_menu final : public QObject, public menu_button_item_client_i
{
    Q_OBJECT
public:
    step_menu(macro_steps &steps, QObject *parent);

    void *query_interface(const guid &id) override
    {
        return find_interface<menu_button_item_client_i>(this, id);
    }
    void release() override { }
    void clicked(menu_button_item_i *item) override;

    void open(int step, int new_delay, QPoint global_position); // step -1: none

signals:
    void recording_wanted(int index);

private:
    enum entry { record_before, record_after, insert_delay, first_mouse_entry, delete_step = 12 };

    void add_mouse_entries();
    void insert_mouse_event(int id);

    macro_steps &m_steps;
    std::unique_ptr<standard_menu_c> m_menu;
    int m_step = -1;
    int m_new_delay = 0;
};
