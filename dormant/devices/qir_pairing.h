#pragma once

#include "devices/base/device_link.h"

// Two more commands of a Qir's receiver, with an answer each.
namespace qir
{
std::optional<bool> get_pairing_state(device_link &device);
bool disable_auto_power_off(device_link &device);
} // namespace qir
