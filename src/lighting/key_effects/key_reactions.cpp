#include "lighting/key_effects/key_reactions.h"

#include "platform/clock.h"

using namespace key_trigger;

namespace
{
constexpr int time_check = 50; // ms

bool lasts_one_cycle(int trigger)
{
    return trigger == after_release || trigger == after_all_released || trigger == after_flip_shift
        || trigger == after_zone_released;
}

bool plays_its_effect(int trigger) // a ripple or a fade
{
    return lasts_one_cycle(trigger) || trigger == while_pressed || trigger == while_any_pressed;
}
} // namespace

key_reactions::key_reactions(key_lights &lights)
    : m_lights(lights)
{
    m_lights.on_cycle_end = [this](int key) { on_cycle_end(key); };
    m_timer.callOnTimeout([this] { watch_times(); });
}

void key_reactions::start(const custom_key_lighting &lighting)
{
    stop();
    m_lighting = lighting;
    m_lighting.chains.resize(int(m_lights.field.keys.size()));
    QVector<setting> own_settings;
    for (key_chain &chain : m_lighting.chains) {
        if (chain.isEmpty())
            chain = default_key_chains(1).first();
        own_settings.append(chain.first());
    }
    m_lights.start_each(own_settings, lighting.ring_width);
    m_lights.wake();
}

void key_reactions::stop()
{
    m_lighting = {};
    m_held.clear();
    m_is_flip_shift = m_is_recording = false;
    m_timed.clear();
    m_timer.stop();
    m_lights.stop();
}

// --- what sets reactions off ---

void key_reactions::on_key(int key, bool is_pressed, int key_switch)
{
    if (key < 0 || key >= m_lighting.chains.size())
        return;
    if (is_pressed) {
        m_held[key_switch] = key;
        on_press(key);
    } else {
        m_held.remove(key_switch);
        on_release(key);
    }
    m_lights.wake();
}

void key_reactions::on_press(int key)
{
    if (const setting *reaction = last_of(key, while_pressed))
        react_again(key, *reaction);
    begin(while_any_pressed);
    begin(while_zone_pressed, [&](const setting &reaction) { return is_in_zone(key, reaction); });

    const auto set_time = [this](int whose, const setting &reaction) {
        m_timed[{+reaction.trigger, whose}] = {reaction, now_ms() + reaction.duration * qint64(1000)};
    };
    if (const setting *reaction = last_of(key, for_a_time))
        set_time(key, *reaction);
    for_each(for_a_time_by_any, set_time);
    if (!m_timed.empty() && !m_timer.isActive())
        m_timer.start(real_ms(time_check));
}

void key_reactions::on_release(int key)
{
    if (const setting *reaction = last_of(key, after_release))
        react_again(key, *reaction);
    else
        leave(key, while_pressed);

    const auto is_let_go = [&](const setting &reaction) {
        return is_in_zone(key, reaction) && !is_zone_held(reaction);
    };
    end(while_zone_pressed, is_let_go);
    begin(after_zone_released, is_let_go);

    if (m_held.isEmpty())
        end(while_any_pressed);
    if (m_held.isEmpty() || m_lighting.answers_every_release)
        begin(after_all_released);
}

void key_reactions::set_flip_shift(bool is_on)
{
    m_is_flip_shift = is_on;
    if (!is_on)
        end(while_flip_shift);
    begin(is_on ? while_flip_shift : after_flip_shift);
    m_lights.wake();
}

void key_reactions::set_recording(bool is_on)
{
    m_is_recording = is_on;
    is_on ? begin(while_recording) : end(while_recording);
    m_lights.wake();
}

void key_reactions::on_cycle_end(int key)
{
    if (const int trigger = m_lights.field.keys[key].trigger; lasts_one_cycle(trigger))
        leave(key, trigger);
}

// A timed reaction asks again and again, so that it shows as soon as a stronger one lets go of the key.
void key_reactions::watch_times()
{
    const qint64 now = now_ms();
    for (const auto &[whose, timed] : m_timed)
        now < timed.end ? react(whose.second, timed.shown) : leave(whose.second, whose.first);
    std::erase_if(m_timed, [now](const auto &each) { return now >= each.second.end; });
    if (m_timed.empty())
        m_timer.stop();
    m_lights.wake();
}

// --- showing and leaving ---

void key_reactions::for_each(int trigger, const std::function<void(int, const setting &)> &action) const
{
    for (int key = 0; key < m_lighting.chains.size(); ++key)
        for (const setting &reaction : m_lighting.chains[key])
            if (reaction.trigger == trigger)
                action(key, reaction);
}

void key_reactions::begin(int trigger, const condition &applies)
{
    for_each(trigger, [&](int key, const setting &reaction) {
        if (!applies || applies(reaction))
            react(key, reaction);
    });
}

void key_reactions::end(int trigger, const condition &applies)
{
    for_each(trigger, [&](int key, const setting &reaction) {
        if (!applies || applies(reaction))
            leave(key, trigger);
    });
}

void key_reactions::react(int key, const setting &reaction)
{
    if (m_lights.field.keys[key].take_trigger(reaction.trigger))
        react_again(key, reaction);
}

void key_reactions::react_again(int key, const setting &reaction)
{
    m_lights.field.keys[key].trigger = reaction.trigger;
    m_lights.show_reaction(key, reaction);
    if (plays_its_effect(reaction.trigger))
        m_lights.play_at(key);
}

// Back to the key's own setting, and from there to what else is still due.
void key_reactions::leave(int key, int trigger)
{
    key_button &button = m_lights.field.keys[key];
    if (button.trigger != trigger)
        return;
    const key_chain &chain = m_lighting.chains.at(key);
    button.trigger = always;
    m_lights.show_own_setting(key, chain.first());
    for (const setting &reaction : chain)
        if (still_holds(reaction))
            react(key, reaction);
}

// --- questions ---

const key_reactions::setting *key_reactions::last_of(int key, int trigger) const
{
    const setting *last = nullptr;
    for (const setting &reaction : m_lighting.chains[key])
        if (reaction.trigger == trigger)
            last = &reaction;
    return last;
}

bool key_reactions::still_holds(const setting &reaction) const
{
    return (reaction.trigger == while_flip_shift && m_is_flip_shift)
        || (reaction.trigger == while_recording && m_is_recording)
        || (reaction.trigger == while_any_pressed && !m_held.isEmpty())
        || (reaction.trigger == while_zone_pressed && is_zone_held(reaction));
}

bool key_reactions::is_in_zone(int key, const setting &reaction) const
{
    const auto &zones = reaction.predefined_zone ? m_lighting.predefined_zones : m_lighting.custom_zones;
    const int keys = std::min<int>(m_lighting.chains.size(), sizeof zones[0].members);
    return reaction.zone >= 0 && reaction.zone < zones.size() && key >= 0 && key < keys
        && zones[reaction.zone].members[key];
}

bool key_reactions::is_zone_held(const setting &reaction) const
{
    return std::any_of(m_held.begin(), m_held.end(), [&](int key) { return is_in_zone(key, reaction); });
}
