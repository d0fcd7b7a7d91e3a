#pragma once

#include "products/base/product_state.h"

// The state of a product before the monitor has told of it; null for one that no family knows.
std::unique_ptr<product_state> make_product_state(int type);
