#include "kit/local_kernel.h"

#include "kit/form_page.h"

class local_kernel::page final : public form_page
{
public:
    page(int id, int title, std::function<QWidget *()> make_form)
        : form_page(id, title)
        , m_make_form(std::move(make_form))
    {
    }
    ~page() override { hide(); }

private:
    QWidget *make_form() override { return m_make_form(); }

    const std::function<QWidget *()> m_make_form;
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
