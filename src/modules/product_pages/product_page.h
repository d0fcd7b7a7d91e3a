#pragma once

#include "contracts/product_kernel.h"
#include "products/base/product_state.h"

#include <QPointer>
#include <QWidget>

class setting_panels;

// What a page works on. All of it outlives the page.
struct page_context {
    product_kernel_i &kernel;
    product_state &state; // pages change its profile() at once; an apply sends it
    setting_panels &panels;
};

// One tab of a product; page_table.cpp lists them. The page lives as long as its kernel, its form only while
// it is shown.
//
// Whatever further interface a page answers, its kernel answers too: so a page hears of changed macros
// (macro_listener_i) and timers (timer_listener_i), or gives profiles a colour (product_profile_color_i).
class product_page : public product_function_page_i
{
public:
    virtual ~product_page(); // the kernel has hidden it before

    // Shows the state anew: after the form was made, and whenever something else has changed it while the
    // page is shown (another profile, news of the device, an import).
    virtual void refresh() = 0;
    virtual void on_record(quint32 /* command */, const QByteArray & /* data */) { } // shown or not
    virtual const void *key_parl_record(int /* profile */, int /* key_code */) { return nullptr; }

    void *query_interface(const guid &id) override
    {
        return find_interface<product_function_page_i>(this, id);
    }
    void release() override { } // it belongs to its kernel
    void init() override { }
    int get_id() override { return m_id; }
    int reserved_4() override { return 0; }
    void set_parent(QWidget *parent) override { m_parent = parent; }
    void reset_control(ctrl_funcs_i *) override { }
    void reserved_7() override { }
    void reserved_8() override { }
    QPushButton *get_tab_button() override;
    void show() final;
    void hide() final;

protected:
    product_page(const page_context &product, int id, int title_text);

    virtual QWidget *make_form() = 0;
    virtual void leave_form() { } // right before it is deleted

    product_kernel_i &kernel() const { return m_product.kernel; }
    product_state &state() const { return m_product.state; }
    setting_panels &panels() const { return m_product.panels; }

private:
    const page_context m_product;
    const int m_id;
    const int m_title_text;
    QPointer<QWidget> m_parent;
    QPointer<QWidget> m_form;
};
