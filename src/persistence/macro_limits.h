#pragma once

#include "persistence/macros.h"

bool product_plays_type(int macro_type, int product_type);

// Whether a product has room for a macro and can play it in the chosen way.
bool macro_fits_product(const macro_record_t &macro, int product_type);
