#include "kit/local_kernel.h"

#include "foundation/form_base.h"
#include "kit/place.h"

#include <QPushButton>

class local_kernel::page final : public product_function_page_i
{
public:
    page(int id, int title, std::function<QWidget *()> make_form)
        : m_id(id)
        , m_title(title)
        , m_make_form(std::move(make_form))
    {
    }
    ~page() { hide(); }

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
    void hide() override { delete m_form; }

    QPushButton *get_tab_button() override
    {
        auto *button = new QPushButton;
        set_ui_text(button, m_title);
        return button;
    }

    void show() override
    {
        if (!m_form)
            m_form = m_make_form();
        fill_place(m_parent, m_form);
    }

private:
    const int m_id;
    const int m_title;
    const std::function<QWidget *()> m_make_form;
    QPointer<QWidget> m_parent;
    QPointer<QWidget> m_form;
};

local_kernel::local_kernel(int type)
    : m_type(type)
{
}

local_kernel::~local_kernel()
{
    m_listeners.release(this);
}

void local_kernel::init(ctrl_center_kernel_i *host, QWidget *page_parent)
{
    m_host = host;
    m_page_parent = page_parent;
}

void local_kernel::add_page(int id, int title, std::function<QWidget *()> make_form)
{
    m_pages.push_back(std::make_unique<page>(id, title, std::move(make_form)));
}

product_function_page_i *local_kernel::find_page(int page_id)
{
    const auto found = std::ranges::find(m_pages, page_id, &page::get_id);
    return found == m_pages.end() ? nullptr : found->get();
}

product_function_page_i *local_kernel::get_page(int index)
{
    return index >= 0 && index < get_page_count() ? m_pages[index].get() : nullptr;
}

void local_kernel::show_page(int page_id)
{
    product_function_page_i *wanted = find_page(page_id) ? find_page(page_id) : get_page(0);
    if (!m_page_parent || !wanted || wanted == m_shown)
        return;
    hide_page();
    m_shown = wanted;
    wanted->set_parent(m_page_parent);
    wanted->show();
}

void local_kernel::hide_page()
{
    if (product_function_page_i *shown = std::exchange(m_shown, nullptr))
        shown->hide();
}
