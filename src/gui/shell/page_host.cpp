#include "gui/shell/page_host.h"

#include <QVBoxLayout>

page_host::page_host(main_window &)
    : m_page_parent(new QWidget)
{
    setObjectName("CControl");
    (new QVBoxLayout(this))->addWidget(m_page_parent);
}
