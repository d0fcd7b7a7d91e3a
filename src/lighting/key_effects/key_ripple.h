#pragma once

#include "lighting/key_effects/cyclic_effect.h"

// Rings spread over the keyboard from pressed keys.
class key_ripple final : public cyclic_effect
{
public:
    key_ripple(key_field &field, const key_effect_settings &settings);

    bool has_work() const override;
    void on_press(int key, int speed) override { add_ring(key, speed, false); }

private:
    struct ring {
        QPoint centre;
        int speed;
        bool is_random; // another one follows it
        int radius = 0;
    };

    bool advance(cycle &now) const override { return ++now.steps % 21 == 0; }
    void step(int speed) override;
    void step_reaction(int key, cycle &own) override;
    void add_ring(int key, int speed, bool is_random);
    void add_random_ring(int speed);
    void draw(const ring &shown);

    const key_rows m_rows;
    const int m_width;
    int m_last_radius = 0;
    std::vector<ring> m_rings; // the oldest first
};
