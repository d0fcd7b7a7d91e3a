#pragma once

#include "foundation/product_registry.h"
#include "foundation/product_types.h"

// The file of the settings that belong to no product.
inline QString suite_settings_path()
{
    return global_func_c::get_product_setting_name(product::suite);
}
