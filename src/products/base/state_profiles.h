#pragma once

#include "products/base/product_state.h"
#include "products/base/profile_stream.h"

// What can be done with the profiles of any product. Each is a walk over the fields that its state names as
// parts of a profile; a part and the item of that name in the product's profile layout are the same thing.
// The profile in use and the desktop profile stay with their profiles.

int count_profiles(const product_state &state);

profile_content get_profile(product_state &state, int index);
void set_profile(product_state &state, int index, const profile_content &profile);

void select_profile(product_state &state, int index);
void move_profile(product_state &state, int from, int to);
void insert_profile(product_state &state, int before); // a spare one; there must be room
void delete_profile(product_state &state, int index); // not the only one
