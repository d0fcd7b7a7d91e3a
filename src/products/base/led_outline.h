#pragma once

#include "keys/key_layout.h"

#include <functional>

// How the lighting page draws a device that has lights and no keys. The LEDs count from 1.
enum class led_outline { pad, wide_pad, microphone, dock, headset };
std::function<key_layout()> leds_on(led_outline outline, int count);
