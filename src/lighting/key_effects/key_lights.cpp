#include "lighting/key_effects/key_lights.h"

#include "platform/clock.h"

key_lights::key_lights(key_style style, int key_count, std::function<void()> on_change)
    : field(style, key_count)
    , m_on_change(std::move(on_change))
{
}

void key_lights::stop()
{
    m_effects.clear();
    for (key_button &key : field.keys) {
        key.reaction.reset();
        key.ring_color.reset();
        key.trigger = key_trigger::always;
    }
}

// --- one effect for all keys ---

void key_lights::start(key_effect_settings settings)
{
    stop();
    settings.speed = qBound(1, settings.speed, 3);
    field.shared_cycles.clear();
    for (key_button &key : field.keys) {
        key.own.effect = settings.effect;
        key.own.speed = settings.effect == key_effect_id::steady ? 3 : settings.speed;
        key.is_lit = field.style != key_style::white_keys || settings.effect != key_effect_id::ripple;
        key.alpha = 255;
    }
    add(settings);
    if (m_effects.contains(settings.effect) && settings.effect != key_effect_id::steady)
        m_effects[settings.effect].effect->tick();
    wake();
}

void key_lights::on_press(int key)
{
    play_at(key);
    wake();
}

// --- an effect for each key ---

void key_lights::start_each(const QVector<fenk_custom_key_setting_t> &own_settings, int ring_width)
{
    using namespace key_effect_id;
    stop();
    field.shared_cycles.erase(impulse);
    for (int id = 0; id < int(field.keys.size()); ++id) {
        key_button &key = field.keys[id];
        key.alpha = 255;
        field.show_own_setting(key, own_settings.value(id), false);
        key.alpha = field.shared_cycles[key.own.effect][key.own.speed].level.value_or(key.alpha);
    }
    for (const int effect : {steady, blinking, breathing, heartbeat, ripple, fade, impulse})
        add({.effect = effect, .plays_by_itself = true, .repeats = effect == fade, .ring_width = ring_width});
}

void key_lights::show_own_setting(int key, const fenk_custom_key_setting_t &setting)
{
    if (key_button *button = field.find(key))
        field.show_own_setting(*button, setting, true);
    forget(key);
}

void key_lights::show_reaction(int key, const fenk_custom_key_setting_t &setting)
{
    if (key_button *button = field.find(key))
        field.show_reaction(*button, setting);
    forget(key);
}

void key_lights::forget(int key)
{
    for (auto &[id, running] : m_effects)
        running.effect->forget(key);
}

void key_lights::play_at(int key)
{
    const key_button *button = field.find(key);
    if (button && m_effects.contains(button->shown_part().effect))
        m_effects[button->shown_part().effect].effect->on_press(key, button->shown_part().speed);
}

// --- time ---

void key_lights::add(const key_effect_settings &settings)
{
    auto effect = make_key_effect(field, settings);
    if (!effect)
        return;
    running_effect &running = m_effects[settings.effect];
    running.effect = std::move(effect);
    running.timer.setTimerType(Qt::PreciseTimer);
    running.timer.callOnTimeout([this, &running] { tick(*running.effect); });
}

void key_lights::tick(key_effect &effect)
{
    for (const int key : effect.tick())
        if (on_cycle_end)
            on_cycle_end(key);
    wake();
}

void key_lights::wake()
{
    for (auto &[id, running] : m_effects)
        if (!running.effect->has_work())
            running.timer.stop();
        else if (!running.timer.isActive())
            running.timer.start(real_ms(running.effect->period()));
    m_on_change();
}
