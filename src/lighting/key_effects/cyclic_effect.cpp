#include "lighting/key_effects/cyclic_effect.h"

bool cyclic_effect::has_work() const
{
    return std::ranges::any_of(m_field.keys, [this](const key_button &key) {
        return key.own.effect == m_settings.effect || key.shown_part().effect == m_settings.effect;
    });
}

bool cyclic_effect::has_moving_colors() const
{
    return std::ranges::any_of(m_field.keys, [this](const key_button &key) {
        return key.own.effect == m_settings.effect && key.own.colors.mode != color_list::standing;
    });
}

QVector<int> cyclic_effect::tick()
{
    ++m_ticks;
    for (const int speed : {3, 2, 1})
        if (m_ticks % (4 - speed) == 0)
            step(speed);
    return std::exchange(m_ended, {});
}

// A key's own colours go on under a reaction, so that it is in step with its neighbours afterwards.
void cyclic_effect::step(int speed)
{
    cycle &shared = m_field.shared_cycles[m_settings.effect][speed];
    const bool has_ended = advance(shared);
    for (int id = 0; id < int(m_field.keys.size()); ++id) {
        key_button &key = m_field.keys[id];
        if (has_ended && key.own.effect == m_settings.effect && key.own.speed == speed)
            next_color(key, key.own);
        if (shows_here(key, speed) && key.reaction)
            step_reaction(id, m_reactions[id]);
        else if (shows_here(key, speed))
            key.alpha = shared.level.value_or(key.alpha);
    }
}

void cyclic_effect::step_reaction(int id, cycle &own)
{
    key_button &key = m_field.keys[id];
    if (advance(own)) {
        next_color(key, *key.reaction);
        end_cycle(id);
    }
    key.alpha = own.level.value_or(key.alpha);
}

bool cyclic_effect::shows_here(const key_button &key, int speed) const
{
    return key.shown_part().effect == m_settings.effect && key.shown_part().speed == speed;
}

void cyclic_effect::next_color(key_button &key, key_button::effect_part &part) const
{
    if (part.colors.mode == color_list::standing || m_field.style == key_style::white_keys)
        return;
    const QColor next = part.colors.advance();
    if (&part == &key.shown_part())
        key.show(next);
}
