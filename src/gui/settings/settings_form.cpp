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
    QVector<list_button::entry> entries = {{type, 0, global_func_c::get_disp_name(type).toUpper()}};
    for (const listed_product &product : host.products())
        entries.append({product.type, 0, global_func_c::get_disp_name(product.type).toUpper()});
    auto *button = new list_button("bt_product", entries);
    button->setFixedWidth(230);
    QObject::connect(button, &list_button::chosen, [&type](int chosen) { type = chosen; });
    return button;
}

QString format_version(int version)
{
    return 'V' + QString::number(version).rightJustified(3, '0').insert(1, '.');
}
