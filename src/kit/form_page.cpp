#include "kit/form_page.h"

#include "foundation/form_base.h"
#include "kit/place.h"

#include <QPushButton>

QPushButton *form_page::get_tab_button()
{
    auto *button = new QPushButton;
    button->setCheckable(true);
    set_ui_text(button, m_title_text);
    return button;
}

void form_page::show()
{
    hide();
    if (!m_parent)
        return;
    m_form = make_form();
    refresh();
    fill_place(m_parent, m_form);
}

void form_page::end_edits()
{
    finish_typing(m_form);
    release_pointer(m_form);
}

void form_page::hide()
{
    if (!m_form)
        return;
    leave_form();
    delete m_form;
}
