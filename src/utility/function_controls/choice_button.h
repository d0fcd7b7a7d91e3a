#pragma once

#include "foundation/form_base.h"
#include "kit/drop_down.h"
#include "kit/eliding.h"
#include "utility/function_controls/setting.h"

class QGridLayout;
class QLabel;

// A button that shows one of several texts and opens the list of them.
class choice_button final : public elide_push_button_c, public form_base_c, public combobox_fm_client_i
{
public:
    struct choice {
        int value;
        int text = 0; // its number, 0 for none
        QString suffix; // follows the text, or stands for its %1; the same in all languages
    };
    choice_button(const char *name, const QVector<choice> &choices, setting<int> &shown);

    void *query_interface(const guid &id) override
    {
        return find_interface<combobox_fm_client_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void retranslate() override;
    void on_selection_changed(combobox_fm_i *, int value) override { m_shown.edit(value); }

private:
    void show_value(int value);

    const QVector<choice> m_choices;
    setting<int> &m_shown;
    combobox_fm_c m_list;
};

// Two rows of a grid: what happens, and after which time, 1 to 30. Returns the widgets of the time.
QVector<QWidget *> add_timed_choice(
    QGridLayout *grid, int row, QLabel *caption, choice_button *what, setting<int> &time);
