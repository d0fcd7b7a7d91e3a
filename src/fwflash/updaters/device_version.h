#pragma once

#include "devices/base/firmware_version.h"

// Asks a device that runs its firmware, in the way that the monitor does. Blocks. Nothing when it does not
// tell.
std::optional<fw_info_t> ask_version(int type);
