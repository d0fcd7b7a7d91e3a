#pragma once

#include "kit/popup_frame.h"
#include "profile_view/delete_question.h"
#include "utility/profile_manager/row_drag.h"

class profile_manager_c;

// Shows the profiles of the device above the stored ones, and tells the manager what the user does there.
class manager_dialog final : public popup_frame
{
public:
    explicit manager_dialog(profile_manager_c &manager);

    void run_dialog();
    void refresh();
    void set_locked(bool is_locked) { m_drag.set_locked(is_locked); }
    void abandon(); // the manager or its product is about to go: nothing may touch them any more

private:
    QWidget *make_content();
    void serve(profile_row *row);
    void open_menu(QWidget *button, const shown_profile &profile);
    void ask_to_remove(const shown_profile &profile);
    void drop(const shown_profile &profile, bool on_device, int place);
    void import_file();

    profile_manager_c *m_manager;
    profile_list *m_on_device;
    profile_list *m_stored;
    QLabel *m_hint = nullptr; // while nothing is stored
    row_drag m_drag;
    delete_question m_question;
};
