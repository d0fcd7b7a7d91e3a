#include "simulated/devices/devices.h"

std::vector<simulated_model> block_mice()
{
    return {};
}
