#include "gui/shell/main_window.h"

#include "gui/shell/control_center.h"
#include "gui/shell/header_bar.h"
#include "gui/shell/page_host.h"

#include <QVBoxLayout>

main_window::main_window(control_center &center)
    : m_center(center)
    , m_header(new header_bar(*this))
    , m_pages(new page_host(*this))
{
    setObjectName("MainWindow");
    setWindowTitle("Vexlor Plexa");
    setWindowFlag(Qt::FramelessWindowHint);
    setMinimumSize(1024, 768);

    auto *bands = new QVBoxLayout(this);
    bands->setContentsMargins(0, 0, 0, 0);
    bands->setSpacing(0);
    bands->addWidget(m_header);
    bands->addWidget(m_pages, 1);

    m_center.set_page_parent(m_pages->page_parent());
}

main_window::~main_window() = default;

product_list &main_window::products() const
{
    return m_header->products();
}

void main_window::toggle_maximized()
{
    setWindowState(windowState() ^ Qt::WindowMaximized);
}

void main_window::open_settings(int) { }

int main_window::count_updates() const
{
    return 0;
}
