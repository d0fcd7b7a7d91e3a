#include "modules/product_pages/product_page.h"

#include "foundation/form_base.h"
#include "kit/place.h"

#include <QPushButton>

product_page::product_page(const page_context &product, int id, int title_text)
    : m_product(product)
    , m_id(id)
    , m_title_text(title_text)
{
}

product_page::~product_page() = default;

QPushButton *product_page::get_tab_button()
{
    auto *button = new QPushButton;
    button->setCheckable(true);
    set_ui_text(button, m_title_text);
    return button;
}

void product_page::show()
{
    hide();
    if (!m_parent)
        return;
    m_form = make_form();
    refresh();
    fill_place(m_parent, m_form);
}

void product_page::hide()
{
    if (!m_form)
        return;
    leave_form();
    delete m_form;
}
