#pragma once

#include "foundation/form_base.h"
#include "profile_view/shown_profile.h"

class QLabel;
class QPushButton;
class profile_name_edit;
class profile_picture_button;
class program_strip;

// One profile in the manager's lists, on the device or stored.
class profile_row final : public QWidget, public form_base_c
{
    Q_OBJECT
public:
    static constexpr int row_height = 44;

    // Where the columns begin; the heads stand there, too.
    enum column {
        number = 0,
        picture = 46,
        name = 92,
        programs = 290,
        auto_switch = 490,
        remove = 620,
        menu = 710
    };

    explicit profile_row(QWidget *parent);

    void show_profile(const shown_profile &profile, bool can_remove);
    const shown_profile &profile() const { return m_profile; }

signals:
    void edited(); // name, picture, programs or switch
    void remove_wanted();
    void menu_wanted(QWidget *button);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void place(QWidget *widget, int from, int to);
    void pick_program();

    shown_profile m_profile;
    profile_picture_button *m_picture;
    profile_name_edit *m_name;
    program_strip *m_programs;
    QPushButton *m_switch;
    QPushButton *m_remove;
};
