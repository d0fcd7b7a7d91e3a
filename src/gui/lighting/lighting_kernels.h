#pragma once

#include "contracts/product_kernel.h"
#include "foundation/component_registry.h"

#include <vector>

// The products without a device that have to do with light: the bridge to AlienFX where it can run, the sync
// with the maker's other programs, and the lighting system.
std::vector<component_ptr<product_kernel_i>> make_lighting_kernels();
