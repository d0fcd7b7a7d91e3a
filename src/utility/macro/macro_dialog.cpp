#include "utility/macro/macro_dialog.h"

#include "foundation/log.h"
#include "foundation/ui_text.h"

#include <QKeyEvent>

macro_dialog::macro_dialog()
    : m_recorder(new macro_recording_fm_c(*this))
{
    m_recorder->setParent(this);
    setSizeGripEnabled(true);
}

bool macro_dialog::edit(QWidget *content, int title_text, int product_type)
{
    m_product_type = product_type;
    const auto finish_typing = [this] {
        setFocus();
        return true;
    };
    const bool is_accepted = run(content, get_ui_text(title_text), finish_typing) == Accepted;
    const bool is_cut_short = isVisible(); // the program is asked to end, and nobody gave up his work
    return is_accepted || (is_cut_short && finish_typing() && has_changes());
}

void macro_dialog::cancel()
{
    for (QDialog *inner : findChildren<QDialog *>())
        inner->reject();
    reject();
}

void macro_dialog::log_saved_macro(const QString &group, const QString &name)
{
    write_log("macro: on_macro_member_saved", false);
    write_log("group_name " + group, false);
    write_log("macro_name " + name, false);
}

void macro_dialog::on_product_removed(int product_type)
{
    if (product_type == m_product_type)
        cancel();
}

// Enter ends a name or a number here, not the dialog. New work is given up with a button only.
void macro_dialog::keyPressEvent(QKeyEvent *event)
{
    const int key = event->key();
    if (key != Qt::Key_Return && key != Qt::Key_Enter && !(key == Qt::Key_Escape && has_changes()))
        popup_frame::keyPressEvent(event);
}
