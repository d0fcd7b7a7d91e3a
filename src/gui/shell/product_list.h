#pragma once

#include <QWidget>

class main_window;

// The strip of products in the title bar. Follows control_center::devices_changed and selects a product.
class product_list final : public QWidget
{
    Q_OBJECT
public:
    explicit product_list(main_window &) { }
};
