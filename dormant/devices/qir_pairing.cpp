#include "dormant/devices/qir_pairing.h"

#include "devices/headsets/headset_report.h"
#include "devices/headsets/qir_commands.h"

std::optional<bool> qir::get_pairing_state(device_link &device)
{
    const auto answer = exchange(device, bytes_of("a1040650"), 200, "Get NXH Pairing State step # failed.\n");
    return answer ? std::optional(answer->at(5) == 2) : std::nullopt;
}

bool qir::disable_auto_power_off(device_link &device)
{
    return exchange(device, bytes_of("a1040661"), 200, "Set Disable auto power off step # failed.\n")
        .has_value();
}
