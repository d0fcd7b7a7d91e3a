#pragma once

#include "foundation/product_pairs.h"

// A wireless headset is served through its receiver. On its cable, without the receiver, it is a device of
// its own, which is charged and takes only a few settings.
constexpr bool is_headset_on_cable(int product_type)
{
    return get_rival(product_type) && !is_preferred_to_rival(product_type);
}
