#pragma once

#include "contracts/key_assignment.h"
#include "kit/drop_down.h"
#include "utility/key_assignment/editor_dialog.h"

#include <QLineEdit>
#include <QSpinBox>

class QPushButton;

// Asks for the name and the time of a new countdown, which a key can start.
class create_timer_fm_c final : public editor_component<create_timer_fm_i>
{
public:
    create_timer_fm_c();

    int exec() override;
    int seconds() override { return m_seconds->value(); }
    QString name() override { return m_name->text(); }

private:
    QLineEdit *const m_name;
    QSpinBox *const m_seconds;
};

// Renames, changes and deletes the user's countdowns.
class edit_timer_fm_c final : public editor_component<edit_timer_fm_i>, public combobox_fm_client_i
{
public:
    edit_timer_fm_c();

    void *query_interface(const guid &id) override { return editor_component::query_interface(id); }
    void release() override { delete this; }

    void add_timer(timer_data_t timer) override;
    int timer_count() override { return m_timers.size(); }
    const timer_data_t *timer_at(int index) override;
    int deleted_count() override { return m_deleted.size(); }
    int deleted_id_at(int index) override { return m_deleted.value(index, -1); }
    int exec(edit_timer_fm_client_i *client) override;

    void on_selection_changed(combobox_fm_i *, int id) override;

private:
    using QDialog::exec;

    void show_timer(int index);
    void rename(const QString &name);
    void delete_timer();
    bool may_delete(int id);

    QLineEdit *const m_name;
    QSpinBox *const m_seconds;
    QPushButton *const m_chooser;
    combobox_fm_c m_list;
    edit_timer_fm_client_i *m_client = nullptr;
    QVector<timer_data_t> m_timers;
    QVector<int> m_deleted;
    int m_shown = -1; // its index
};
