#include "lighting/key_effects/key_effect.h"

#include "lighting/key_effects/equalizer.h"
#include "lighting/key_effects/heat_map.h"
#include "lighting/key_effects/key_fade.h"
#include "lighting/key_effects/key_ripple.h"
#include "lighting/key_effects/key_wave.h"
#include "lighting/key_effects/pulses.h"

std::unique_ptr<key_effect> make_key_effect(key_field &field, const key_effect_settings &settings)
{
    switch (settings.effect) {
    case key_effect_id::equalizer:
        return std::make_unique<equalizer>(field, settings);
    case key_effect_id::ripple:
        return std::make_unique<key_ripple>(field, settings);
    case key_effect_id::wave:
        return std::make_unique<key_wave>(field, settings);
    case key_effect_id::heat_map:
        return std::make_unique<heat_map>(field, settings);
    case key_effect_id::fade:
        return std::make_unique<key_fade>(field, settings);
    default:
        return make_pulse_effect(field, settings);
    }
}
