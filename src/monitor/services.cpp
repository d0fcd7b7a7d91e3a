#include "monitor/services.h"

#include "contracts/monitor_kernel.h"
#include "monitor/services/desktop_volume.h"

// Each service adds its line here.
std::vector<component_ptr<interface_i>> make_services(monitor_kernel_i &kernel)
{
    std::vector<component_ptr<interface_i>> services;
    services.emplace_back(new desktop_volume(*query<vol_change_client_i>(&kernel)));
    return services;
}
