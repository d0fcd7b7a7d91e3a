#include "foundation/product_types.h"
#include "simulated/devices/devices.h"
#include "simulated/simulated_device.h"

// The suite has no settings for this keyboard and never asks for its version. It only takes firmware.
std::vector<simulated_model> kaldor2_tkls()
{
    return {{.name = "kaldor2_tkl",
        .type = product::kaldor2_tkl,
        .interfaces = {{},
            {{0xFF01, 1, {{report_kind::feature, 0x1C, 3}}}, {0xFF02, 1, {{report_kind::input, 3, 65}}}}},
        .make = [](const simulated_model &model) { return std::make_unique<simulated_device>(model); }}};
}
