#include "devices/base/product_table.h"

#include "devices/base/product_rows.h"
#include "foundation/siblings.h"

static std::vector<product_traits> all_rows()
{
    std::vector<product_traits> all = mouse_rows();
    for (const auto &rows : {keyboard_rows(), headset_rows()})
        all.insert(all.end(), rows.begin(), rows.end());
    return all;
}

const product_traits &get_product_traits(int product_type)
{
    static const std::vector<product_traits> rows = all_rows();
    static const product_traits unknown;
    const product_traits *found = find_row(rows, &product_traits::types, product_type);
    return found ? *found : unknown;
}

void device_factories::add(std::vector<int> product_types, factory make)
{
    m_rows.push_back({std::move(product_types), make});
}

monitor_device_i *device_factories::make(int product_type) const
{
    const row *found = find_row(m_rows, &row::types, product_type);
    return found ? found->make(product_type) : nullptr;
}
