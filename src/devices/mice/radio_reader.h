#pragma once

#include "devices/mice/radio_library.h"
#include "products/mice/radio_records.h"

// Asks a radio mouse for one value after the other, and puts them into its records. A call that fails tells
// zeros: false when some of them can be nothing else.
bool read_radio_profile(
    const radio_library &library, const radio_model &model, radio_records &records, int profile);
void read_radio_common(const radio_library &library, radio_records &records); // what all profiles share
