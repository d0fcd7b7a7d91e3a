#include "utility/function_controls/control.h"

#include "contracts/product_kernel.h"
#include "utility/function_controls/control_panel.h"
#include "utility/function_controls/control_table.h"

void ctrl_funcs_c::release()
{
    if (m_panel)
        delete m_panel->box(); // while the settings that it shows still live
    delete this;
}

void ctrl_funcs_c::init(product_kernel_i *product, product_function_page_i *page)
{
    m_product = product;
    m_page = page;
}

// A panel always starts anew from the present values.
void ctrl_funcs_c::create_panel(QWidget *parent)
{
    if (!parent)
        return;
    destroy_panel();
    m_panel = new control_panel(m_row, this, m_product);
    build(*m_panel);
    m_panel->finish(parent);
    on_favorite_changed();
}

void ctrl_funcs_c::rebuild()
{
    if (m_panel)
        create_panel(m_panel->box()->parentWidget());
}

void ctrl_funcs_c::fit_panel()
{
    if (m_panel)
        m_panel->fit_box();
}

void ctrl_funcs_c::destroy_panel()
{
    if (!m_panel)
        return;
    // The caller may be answering to a click on this very panel.
    QWidget *box = m_panel->box();
    box->hide();
    box->setParent(nullptr);
    box->deleteLater();
    m_panel = nullptr;
}

int ctrl_funcs_c::get_type()
{
    return m_row.type;
}

void ctrl_funcs_c::set_favorite(bool favorite)
{
    if (favorite == m_favorite)
        return;
    m_favorite = favorite;
    if (!m_product)
        return;
    if (favorite)
        m_product->add_favorite(this);
    else
        m_product->remove_favorite(this);
    on_favorite_changed();
}

void ctrl_funcs_c::on_favorite_changed()
{
    if (m_panel)
        m_panel->box()->set_favorite(m_favorite);
}

void ctrl_funcs_c::request_reset()
{
    if (m_page)
        m_page->reset_control(this);
}
