#include "gui/shell/header_bar.h"

#include "gui/shell/product_list.h"

#include <QHBoxLayout>

header_bar::header_bar(main_window &window)
    : m_products(new product_list(window))
{
    setObjectName("CHeader");
    (new QHBoxLayout(this))->addWidget(m_products);
    setFixedHeight(100);
}
