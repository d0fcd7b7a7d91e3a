#include "lighting/key_effects/pulses.h"

#include "lighting/key_effects/cyclic_effect.h"

namespace
{
constexpr int full = 255;

// Takes a new colour at every second tick. As a reaction it lasts 600 ms.
class steady final : public cyclic_effect
{
public:
    steady(key_field &field, const key_effect_settings &settings)
        : cyclic_effect(field, settings, 200)
    {
    }

private:
    bool has_work() const override
    {
        return has_moving_colors() || std::ranges::any_of(m_field.keys, [](const key_button &key) {
            return key.reaction && key.reaction->effect == key_effect_id::steady;
        });
    }

    bool advance(cycle &now) const override
    {
        now.level = full;
        return now.steps++ % 2 == 0;
    }

    void step_reaction(int id, cycle &own) override
    {
        key_button &key = m_field.keys[id];
        if (advance(own))
            next_color(key, *key.reaction);
        if (own.steps > 3)
            end_cycle(id);
    }
};

class pulse final : public cyclic_effect
{
public:
    using curve = bool (pulse::*)(cycle &) const;

    pulse(key_field &field, const key_effect_settings &settings, int period, curve shape)
        : cyclic_effect(field, settings, period)
        , m_shape(shape)
    {
    }

    bool blink(cycle &now) const
    {
        now.level = now.steps % 2 ? full : 0;
        now.steps = (now.steps + 1) % 6;
        return now.steps % 3 == 0;
    }

    bool breathe(cycle &now) const
    {
        const bool is_rising = now.stage == 0;
        now.level = qBound(0, now.level.value_or(0) + (is_rising ? 10 : -10), full);
        if (now.level == (is_rising ? full : 0))
            now.stage = is_rising;
        return now.level == 0;
    }

    bool beat(cycle &now) const
    {
        constexpr int ramp_ends[] = {full, full * 2 / 5, full * 3 / 4, 0};
        constexpr int stages = std::size(ramp_ends) + 15; // the ramps, then the steps of rest
        const int end = now.stage < int(std::size(ramp_ends)) ? ramp_ends[now.stage] : 0;
        const int level = now.level.value_or(0);
        now.level = qBound(level - m_settings.heartbeat_step, end, level + m_settings.heartbeat_step);
        if (now.level != end)
            return false;
        now.stage = (now.stage + 1) % stages;
        return now.stage == 0;
    }

    // Waits at a quarter of the light, then goes up and down in eight steps each.
    bool fire(cycle &now) const
    {
        constexpr int steps = 26, peak_at = 16, low = full / 4, rise = (full - low) / 8;
        const bool is_over = now.stage > 0 && !m_settings.repeats;
        now.level = is_over ? low : std::max(full - rise * std::abs(now.steps - peak_at), low);
        now.steps = (now.steps + 1) % steps;
        now.stage |= now.steps == 0;
        return now.steps == 0;
    }

private:
    bool advance(cycle &now) const override { return (this->*m_shape)(now); }

    const curve m_shape;
};

constexpr struct {
    int effect;
    int period;
    pulse::curve shape;
} pulses[] = {
    {key_effect_id::blinking, 200, &pulse::blink},
    {key_effect_id::breathing, 50, &pulse::breathe},
    {key_effect_id::heartbeat, 40, &pulse::beat},
    {key_effect_id::impulse, 150, &pulse::fire},
};
} // namespace

std::unique_ptr<key_effect> make_pulse_effect(key_field &field, const key_effect_settings &settings)
{
    for (const auto &[effect, period, shape] : pulses)
        if (effect == settings.effect)
            return std::make_unique<pulse>(field, settings, period, shape);
    return settings.effect == key_effect_id::steady ? std::make_unique<steady>(field, settings) : nullptr;
}
