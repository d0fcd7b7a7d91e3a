#pragma once

#include "persistence/macros.h"

// Whether a product has room for a macro and can play it in the chosen way.
bool macro_fits_product(const macro_record_t &macro, int product_type);
