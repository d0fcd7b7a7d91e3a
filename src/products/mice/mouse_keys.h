#pragma once

#include "keys/key_layout.h"
#include "products/base/key_table.h"

struct mouse_model;
struct radio_model;

// The buttons of the mice that keep them in a block. Its first half holds what they do alone, in the order of
// their ids; the second half what they do while Flip-Shift is held. The buttons of a mouse without such a
// block do for good what the factory has given them.
key_layout mouse_key_layout(int product_type);
key_table mouse_key_table(int product_type);
key_table mouse_key_table(const mouse_model &model);
key_table radio_key_table(const radio_model &model);

bool wheel_takes(quint16 code); // a wheel cannot be held
