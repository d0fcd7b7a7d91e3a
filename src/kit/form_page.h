#pragma once

#include "contracts/product_kernel.h"
#include "kit/typing.h"

#include <QPointer>
#include <QWidget>

// One tab of a product. The page lives as long as its kernel, its form only while it is shown.
class form_page : public product_function_page_i
{
public:
    virtual ~form_page() = default; // the kernel has hidden it before

    // Shows the state anew: after the form was made, and whenever something else has changed it while the
    // page is shown (another profile, news of the device, an import).
    virtual void refresh() { }

    void *query_interface(const guid &id) override
    {
        return find_interface<product_function_page_i>(this, id);
    }
    void release() override { } // it belongs to its kernel
    void init() override { }
    int get_id() override { return m_id; }
    int reserved_4() override { return 0; }
    void set_parent(QWidget *parent) override { m_parent = parent ? parent : m_parent.data(); }
    void reset_control(ctrl_funcs_i *) override { }
    void reserved_7() override { }
    void reserved_8() override { }
    QPushButton *get_tab_button() override;
    void show() final;
    void hide() final;
    void end_edits(); // before another profile is shown

protected:
    form_page(int id, int title_text)
        : m_id(id)
        , m_title_text(title_text)
    {
    }

    virtual QWidget *make_form() = 0;
    virtual void leave_form() { } // right before it is deleted

private:
    const int m_id;
    const int m_title_text;
    QPointer<QWidget> m_parent;
    QPointer<QWidget> m_form;
};
