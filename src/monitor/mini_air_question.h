#pragma once

#include "devices/base/device_worker.h"

// Finds out which side of a Kaldor2 Mini Air answers, after one of them was plugged in: the keyboard on its
// cable or its receiver. Gives the product type on the main thread; 0 when neither does.
void ask_mini_air(device_worker &worker, int plugged_type, std::function<void(int)> then);
