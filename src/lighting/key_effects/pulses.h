#pragma once

#include "lighting/key_effects/key_effect.h"

// The effects that only change how much light a key gives: steady, blinking, breathing, heartbeat, impulse.
// Null for any other.
std::unique_ptr<key_effect> make_pulse_effect(key_field &field, const key_effect_settings &settings);
