#pragma once

#include "contracts/key_assignment.h"
#include "utility/key_assignment/editor_dialog.h"

class QCheckBox;
class QLineEdit;

// component::assign_hotkey: modifiers are ticked, the key is pressed.
class assign_hotkey_fm_c final : public editor_component<assign_short_cut_fm_i>
{
public:
    assign_hotkey_fm_c();

    int exec(hotkey_data_t *record, int code, int most_modifiers) override;
    QString shortcut_text() override;

private:
    using QDialog::exec;

    quint8 modifiers() const;
    bool is_ticked(quint8 usage) const; // the key is a modifier, and its box is ticked
    void set_key(quint8 usage);
    void on_modifiers_changed();

    QVector<QCheckBox *> m_boxes;
    QLineEdit *m_key;
    quint8 m_usage = 0;
    int m_most_modifiers = 4;
};
