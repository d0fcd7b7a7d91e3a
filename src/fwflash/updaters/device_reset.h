#pragma once

#include "fwflash/updaters/updater.h"

// Gives a device the settings of the factory, as the production line does after an update. Blocks.
void reset_device(const update_target &device, const update_context &context);
