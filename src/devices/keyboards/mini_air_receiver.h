#pragma once

#include "devices/base/device_link.h"

// What is said to the receiver of a Kaldor2 Mini Air itself, also while the keyboard is served on its cable.
// All of this runs on the device's thread; `receiver` is the product type.
namespace mini_air
{
std::optional<int> ask_receiver_for_version(device_link &device, int receiver); // nothing without one
std::optional<int> ask_keyboard_for_version(device_link &device); // through it; nothing when it is away

// The receiver leaves and comes back while it pairs, so a note in the settings file tells the next device
// object to see the pairing through.
bool start_pairing(device_link &device, int receiver);
void finish_pairing(device_link &device, int receiver);
} // namespace mini_air
