#include "foundation/chip_headsets.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"

QVector<int> chip_headsets()
{
    QVector<int> types;
    for (const int type : global_func_c::get_alias_map().keys())
        if (is_chip_headset(type))
            types.append(type);
    return types;
}

bool is_chip_headset(int product_type)
{
    return is_like(product_type, {product::tobu_orva, product::ixu_usb});
}

bool is_tobu_orva(int product_type)
{
    return is_chip_headset(product_type) && !is_like(product_type, {product::ixu_usb});
}
