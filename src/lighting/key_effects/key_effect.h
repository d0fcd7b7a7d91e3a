#pragma once

#include "lighting/key_effects/key_field.h"
#include "lighting/sound/sound_options.h"

#include <memory>

struct key_effect_settings {
    int effect = key_effect_id::steady;
    int speed = 2; // 1 to 3

    // Ripples start at random keys, the heat map walks through its scale, the equalizer is translucent and
    // shows patterns in silence.
    bool plays_by_itself = false;
    bool repeats = false; // fades and impulses
    bool fades_out = false; // a pressed key goes dark slowly, instead of coming back from dark
    int heartbeat_step = 15;
    int ring_width = 1; // up to 6 keys

    enum flow { up = 2, down = 3, left = 4, right = 5 };
    int wave_flow = right; // 0 and 1 as well
    QVector<QColor> wave_colors; // one for each column of the matrix, or for each row

    int heat_rate = 60; // presses a minute that make a key hottest
    bool heats_all_keys = false; // like the hottest one
    int preview_key = 44; // that walks through the scale

    enum sound_coloring { by_level = 1, by_loudest_band = 2, own_colors = 3 };
    int sound_colors = own_colors;
    sound_options sound = {};
};

// One effect at work on the keys that take part in it. It knows nothing of timers.
class key_effect
{
public:
    virtual ~key_effect() = default;

    virtual int period() const = 0; // between two ticks, ms
    virtual bool has_work() const { return true; } // otherwise ticks would change nothing
    virtual QVector<int> tick() = 0; // tells the keys whose reaction has finished a cycle

    virtual void on_press(int /*key*/, int /*speed*/) { }
    virtual void forget(int /*key*/) { } // it was given another setting
};

// Null for an unknown effect.
std::unique_ptr<key_effect> make_key_effect(key_field &field, const key_effect_settings &settings);
