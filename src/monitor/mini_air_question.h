#pragma once

#include "devices/base/device_worker.h"

// Finds out which side of a Kaldor2 Mini Air answers: the keyboard, when it is on its cable, or its receiver.
// Gives the product type on the main thread; 0 when neither does.
void ask_mini_air(device_worker &worker, int keyboard, bool is_on_cable, std::function<void(int)> then);
