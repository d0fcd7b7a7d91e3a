#pragma once

#include "kit/drop_down.h"
#include "kit/eliding.h"

// A button that shows one of several entries and opens the list of them.
class list_button : public elide_push_button_c, public combobox_fm_client_i
{
    Q_OBJECT
public:
    struct entry {
        int id;
        QString text;
        QString icon = {};
    };

    explicit list_button(const QString &name);

    void *query_interface(const guid &id) override { return find_interface<combobox_fm_client_i>(this, id); }
    void release() override { delete this; }

    void set_entries(const QVector<entry> &entries);
    void show_entry(int id); // no signal

signals:
    void chosen(int id); // by the user

private:
    void on_selection_changed(combobox_fm_i *, int id) override { emit chosen(id); }

    combobox_fm_c m_list;
};
