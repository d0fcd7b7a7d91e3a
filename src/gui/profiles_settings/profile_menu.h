#pragma once

#include "foundation/form_base.h"
#include "profile_view/delete_question.h"
#include "profile_view/shown_profile.h"

class QPushButton;
class profile_slot;
class program_strip;
class running_programs;

// The panel that rises from a slot of the profile bar: programs, files, deleting, and how the profile is
// selected. It lies inside the main window, and closes when the user turns to something else.
class profile_menu final : public QWidget, public form_base_c
{
public:
    explicit profile_menu(QWidget *window);

    void open(profile_slot &slot, const shown_profile &profile);
    void refresh();
    void close_menu(); // with every dialog that it has opened
    bool is_open_for(const profile_slot &slot) const { return m_slot == &slot; }
    const shown_profile &profile() const { return m_profile; }

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;
    bool focusNextPrevChild(bool next) override;

private:
    QPushButton *add_entry(const char *name, int text);
    void show_picker();
    void hide_picker();
    void import_profile();
    void delete_profile();
    bool is_elsewhere(const QWidget *pressed) const;

    profile_slot *m_slot = nullptr;
    shown_profile m_profile;
    program_strip *m_programs;
    running_programs *m_picker;
    QPushButton *m_add;
    QPushButton *m_export;
    QPushButton *m_delete;
    QPushButton *m_desktop;
    QPushButton *m_switch;
    QVector<QWidget *> m_for_several; // a product with a single profile has none of these
    delete_question m_question;
};
