#pragma once

#include "kit/form_page.h"
#include "products/base/product_state.h"

class setting_panels;

// What a page works on. All of it outlives the page.
struct page_context {
    product_kernel_i &kernel;
    product_state &state; // pages change its profile() at once; an apply sends it
    setting_panels &panels;
};

// A page that works on the state of a product; page_table.cpp lists them.
//
// Whatever further interface a page answers, its kernel answers too: so a page hears of changed macros
// (macro_listener_i) and timers (timer_listener_i), or gives profiles a colour (product_profile_color_i).
class product_page : public form_page
{
public:
    virtual void on_record(quint32 /* command */, const QByteArray & /* data */) { } // shown or not
    virtual const void *key_parl_record(int /* profile */, int /* key_code */) { return nullptr; }

protected:
    product_page(const page_context &product, int id, int title_text)
        : form_page(id, title_text)
        , m_product(product)
    {
    }

    product_kernel_i &kernel() const { return m_product.kernel; }
    product_state &state() const { return m_product.state; }
    setting_panels &panels() const { return m_product.panels; }

private:
    const page_context m_product;
};
