#pragma once

#include "keys/key_functions.h"
#include "keys/key_layout.h"

// The buttons of a wired mouse, and what they do when it is new: the first layer, then the second.
key_layout factory_layout(int product_type);
QVector<function_word> factory_functions(int product_type);
