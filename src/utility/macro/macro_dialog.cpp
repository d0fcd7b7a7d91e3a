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
    run(content, get_ui_text(title_text), finish_typing);
    cut_short(); // when the program is asked to end
    return result() == Accepted;
}

void macro_dialog::cut_short()
{
    if (!isVisible()) // he has decided
        return;
    for (QDialog *inner : findChildren<QDialog *>())
        inner->reject();
    setFocus(); // what he typed counts
    done(has_changes() ? Accepted : Rejected);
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
        cut_short();
}

// Enter ends a name or a number here, not the dialog. New work is given up with a button only.
void macro_dialog::keyPressEvent(QKeyEvent *event)
{
    const int key = event->key();
    if (key != Qt::Key_Return && key != Qt::Key_Enter && !(key == Qt::Key_Escape && has_changes()))
        popup_frame::keyPressEvent(event);
}
