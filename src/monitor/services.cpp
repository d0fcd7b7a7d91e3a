#include "monitor/services.h"

// Each service adds its line here.
std::vector<component_ptr<interface_i>> make_services(monitor_kernel_i &)
{
    return {};
}
