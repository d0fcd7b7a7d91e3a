#pragma once

#include "foundation/form_base.h"
#include "kit/drop_down.h"
#include "kit/eliding.h"

// A button that shows one of several entries and opens the list of them.
class list_button final : public elide_push_button_c, public form_base_c, public combobox_fm_client_i
{
    Q_OBJECT
public:
    struct entry {
        int id;
        int text = 0; // its number, 0 for none
        QString suffix = {}; // follows the text, or stands for its %1; the same in all languages
        QString icon = {};
    };

    list_button(const QString &name, const QVector<entry> &entries); // shows the first

    void *query_interface(const guid &id) override
    {
        return find_interface<combobox_fm_client_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }

    void set_entries(const QVector<entry> &entries);
    void show_entry(int id); // no signal

signals:
    void chosen(int id); // by the user

private:
    void retranslate() override;
    void on_selection_changed(combobox_fm_i *, int id) override { emit chosen(id); }

    QVector<entry> m_entries;
    combobox_fm_c m_list;
};
