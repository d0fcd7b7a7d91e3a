#include "gui/settings/product_chooser.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"

#include <QPushButton>

product_chooser::product_chooser(
    QPushButton *button, const settings_host &host, std::function<void()> on_choice)
    : m_on_choice(std::move(on_choice))
{
    const auto add = [this](int type) {
        m_list.add_item(global_func_c::get_disp_name(type).toUpper(), {}, {}, type, 0);
    };
    add(product::suite);
    for (const listed_product &product : host.products())
        add(product.type);
    m_list.init(button, this);
    m_list.set_current_item(product::suite);
    button->setText(m_list.item_text(product::suite));
}

void product_chooser::on_selection_changed(combobox_fm_i *, int)
{
    if (m_on_choice)
        m_on_choice();
}
