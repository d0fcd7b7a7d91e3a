#include "lighting/key_effects/key_fade.h"

constexpr int dark_steps = 3;
constexpr int all_steps = 19;

int key_fade::level_after(int steps) const
{
    return qBound(0, m_settings.fades_out ? 255 - 20 * steps : 20 * (steps - dark_steps), 255);
}

void key_fade::on_press(int key, int speed)
{
    if (key_button *button = m_field.find(key)) {
        button->alpha = level_after(0);
        m_fades[key] = {speed};
    }
}

void key_fade::step(int speed)
{
    cyclic_effect::step(speed);
    for (auto &[key, running] : m_fades) {
        if (running.speed != speed)
            continue;
        running.steps = running.steps % all_steps + 1;
        m_field.keys[key].alpha = level_after(running.steps);
        if (running.steps == all_steps)
            end_cycle(key);
    }
    if (!m_settings.repeats)
        std::erase_if(m_fades, [](const auto &each) { return each.second.steps == all_steps; });
}
