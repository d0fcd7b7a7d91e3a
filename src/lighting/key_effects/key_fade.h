#pragma once

#include "lighting/key_effects/cyclic_effect.h"

// A pressed key goes dark, and comes back in 19 steps; or it takes as many to go dark.
class key_fade final : public cyclic_effect
{
public:
    key_fade(key_field &field, const key_effect_settings &settings)
        : cyclic_effect(field, settings, 50)
    {
    }

    bool has_work() const override { return !m_fades.empty() || has_moving_colors(); }
    void on_press(int key, int speed) override;
    void forget(int key) override { m_fades.erase(key); }

private:
    struct fade {
        int speed;
        int steps = 0; // so far
    };

    int level_after(int steps) const;
    bool advance(cycle &now) const override { return ++now.steps % 4 == 0; }
    void step(int speed) override;
    void step_reaction(int, cycle &) override { } // its fade is its cycle

    std::map<int, fade> m_fades; // by key
};
