#pragma once

#include "foundation/component_registry.h"

#include <vector>

class monitor_kernel_c;

// What stands beside the kernel. A service registers its own commands and signals at the service_host, and
// is found through the kernel by its interfaces. They are made in this order and go in the opposite one.
void add_services(monitor_kernel_c &kernel, std::vector<component_ptr<interface_i>> &services);
