#pragma once

#include "modules/product_pages/product_page.h"

// The pages that a product has, in the order of their tabs.
std::vector<std::unique_ptr<product_page>> make_pages(const page_context &product);

// What stands in for them while the device is out of reach.
std::unique_ptr<product_page> make_away_page(const page_context &product);
