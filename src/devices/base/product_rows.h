#pragma once

#include "devices/base/product_table.h"
#include "foundation/product_types.h"

// The parts of the product table.
std::vector<product_traits> mouse_rows();
std::vector<product_traits> keyboard_rows();
std::vector<product_traits> headset_rows(); // also microphone and pads

inline QByteArray padded_report(const char *hex, int size)
{
    return QByteArray::fromHex(hex).leftJustified(size, 0);
}
