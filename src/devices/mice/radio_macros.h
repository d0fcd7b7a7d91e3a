#pragma once

#include "devices/base/device_link.h"
#include "devices/mice/radio_library.h"
#include "products/mice/radio_records.h"

// The macro of one button on its way through the radio library. It takes the button's assignment along.
void write_macro(device_link &device, const radio_library &library, const radio_model &model,
    const radio_records &records, int profile, int button);

// Leaves the records as they are when the mouse does not tell it.
void read_macro(
    const radio_library &library, const radio_model &model, radio_records &records, int profile, int button);
