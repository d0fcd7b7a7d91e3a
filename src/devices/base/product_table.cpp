#include "devices/base/product_table.h"

#include "devices/base/product_rows.h"

const product_traits &get_product_traits(int product_type)
{
    static const std::vector<product_traits> kinds[] = {mouse_rows(), keyboard_rows(), headset_rows()};
    static const product_traits unknown;
    for (const std::vector<product_traits> &rows : kinds)
        for (const product_traits &row : rows)
            if (std::ranges::count(row.types, product_type))
                return row;
    return unknown;
}

void device_factories::add(std::initializer_list<int> product_types, factory make)
{
    for (const int type : product_types)
        m_factories[type] = make;
}

monitor_device_i *device_factories::make(int product_type) const
{
    const auto found = m_factories.find(product_type);
    return found == m_factories.end() ? nullptr : found->second(product_type);
}
