#pragma once

#include <algorithm>
#include <initializer_list>
#include <iterator>

// A product nearly like an older one names it in the product list: like="TESKOR". Wherever a table has no row
// for the new one, that of its sibling holds.
int get_sibling(int product_type); // 0 for none

// Whether the product is one of these or a sibling of one, as many a receiver is of its device.
inline bool is_like(int product_type, std::initializer_list<int> older)
{
    while (product_type && !std::ranges::count(older, product_type))
        product_type = get_sibling(product_type);
    return product_type != 0;
}

// The product itself, or its nearest sibling that stands in the table; 0 for none. `types` is the member in
// which a row names its products.
template <class Rows, class Types> int find_listed(const Rows &rows, Types types, int product_type)
{
    const auto is_in = [&](const auto &row) { return std::ranges::count(row.*types, product_type) > 0; };
    while (product_type && std::ranges::none_of(rows, is_in))
        product_type = get_sibling(product_type);
    return product_type;
}

// The first row of a product; null for none.
template <class Rows, class Types>
auto find_row(const Rows &rows, Types types, int product_type) -> decltype(&*std::begin(rows))
{
    const int listed = find_listed(rows, types, product_type);
    for (const auto &row : rows)
        if (listed && std::ranges::count(row.*types, listed))
            return &row;
    return nullptr;
}
