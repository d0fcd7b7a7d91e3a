#pragma once

#include "lighting/key_effects/key_effect.h"

// An effect that goes through cycles, after each of which a key takes its next colour. Keys that have it as
// their own share one cycle for each speed; a key that shows it as a reaction has a cycle to itself.
class cyclic_effect : public key_effect
{
public:
    int period() const override { return m_period; }
    bool has_work() const override;
    QVector<int> tick() override;
    void forget(int key) override { m_reactions.erase(key); }

protected:
    using cycle = key_field::cycle;

    cyclic_effect(key_field &field, const key_effect_settings &settings, int period)
        : m_field(field)
        , m_settings(settings)
        , m_period(period)
    {
    }

    virtual bool advance(cycle &now) const = 0; // true at the cycle's end
    virtual void step(int speed); // of all keys with this speed
    virtual void step_reaction(int key, cycle &own);

    bool has_moving_colors() const; // which need ticks even where the light stays as it is
    bool shows_here(const key_button &key, int speed) const;
    void next_color(key_button &key, key_button::effect_part &part) const;
    void end_cycle(int key) { m_ended.append(key); }

    key_field &m_field;
    const key_effect_settings m_settings;

private:
    const int m_period;
    unsigned m_ticks = 0;
    std::map<int, cycle> m_reactions; // by key
    QVector<int> m_ended;
};
