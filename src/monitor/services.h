#pragma once

#include "foundation/component_registry.h"

#include <vector>

class monitor_kernel_i;

// What stands beside the kernel, and is found by its interfaces. They are made after the kernel, in this
// order, and go before it in the opposite one.
std::vector<component_ptr<interface_i>> make_services(monitor_kernel_i &kernel);
