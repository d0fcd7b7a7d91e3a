#include "gui/settings/settings_form.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/ui_text.h"
#include "kit/info_panel.h"

#include <QVariant>

info_icon::info_icon(QWidget *parent)
    : QWidget(parent)
    , m_panel(new info_fm_c)
{
    setFixedSize(16, 16);
    m_panel->attach_to(this);
    attach_to_host(this);
}

void info_icon::retranslate()
{
    m_panel->set_title(get_ui_text(property("title_id").toInt()));
    m_panel->set_text(get_ui_text(property("comment_id").toInt()));
}

list_button *make_product_chooser(const settings_host &host, int &type)
{
    type = product::suite;
    const auto list_products = [&host, &type] {
        QVector<int> types = {product::suite};
        for (const listed_product &product : host.products())
            types += product.type;
        if (!types.contains(type)) // its device has gone, which may be just what he writes about
            types += type;
        QVector<list_button::entry> entries;
        for (const int one : types)
            entries.append({one, 0, global_func_c::get_disp_name(one).toUpper()});
        return entries;
    };
    auto *button = new list_button("bt_product", list_products());
    button->setFixedWidth(230);
    QObject::connect(button, &list_button::chosen, [&type](int chosen) { type = chosen; });
    QObject::connect(
        &host, &settings_host::products_changed, button, [=] { button->set_entries(list_products()); });
    return button;
}

QString format_version(int version)
{
    return 'V' + QString::number(version).rightJustified(3, '0').insert(1, '.');
}
