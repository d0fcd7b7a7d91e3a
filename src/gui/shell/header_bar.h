#pragma once

#include <QWidget>

class main_window;
class product_list;

// The title bar: logo, version, the products, and the buttons of the window. Mouse presses that nobody in it
// takes reach the main window, which then moves.
class header_bar final : public QWidget
{
    Q_OBJECT
public:
    explicit header_bar(main_window &window);

    product_list &products() const { return *m_products; }

private:
    product_list *m_products;
};
