#pragma once

#include "gui/settings/settings_host.h"
#include "kit/drop_down.h"

class QPushButton;

// Lets a button choose among the suite, which comes first, and the user's devices.
class product_chooser final : public combobox_fm_client_i
{
public:
    product_chooser(QPushButton *button, const settings_host &host, std::function<void()> on_choice = {});

    int type() { return m_list.current_item(); }

    void *query_interface(const guid &id) override { return find_interface<combobox_fm_client_i>(this, id); }
    void release() override { } // its life is that of its form
    void on_selection_changed(combobox_fm_i *, int) override;

private:
    combobox_fm_c m_list;
    std::function<void()> m_on_choice;
};
