#pragma once

#include "lighting/key_effects/key_effect.h"

#include <QTimer>

#include <functional>
#include <map>

// The lights of a keyboard that the monitor computes key by key, on the main thread. The keyboard owns one,
// starts it, tells it about key presses, and builds a frame from the keys whenever they have changed:
//
//     key_lights m_lights{key_style::white_keys, 96, [this] { send_frame(); }};
//     m_lights.start({.effect = key_effect_id::heat_map, .heat_rate = 120});
//     m_lights.on_press(key);
//
// Where the user has set each key by itself, key_reactions does the starting and the telling.
class key_lights
{
public:
    key_lights(key_style style, int key_count, std::function<void()> on_change);
    Q_DISABLE_COPY(key_lights)

    key_field field;

    // One effect for all keys, in the colours and at the brightness that the keyboard gave them.
    void start(key_effect_settings settings);
    void on_press(int key);
    void stop(); // the keys stay as they are

    // An effect for each key. Started again, keys go on in their cycles; an impulse, which comes only once,
    // comes anew. Changes show with the next call of wake.
    void start_each(const QVector<fenk_custom_key_setting_t> &own_settings, int ring_width);
    void show_own_setting(int key, const fenk_custom_key_setting_t &setting);
    void show_reaction(int key, const fenk_custom_key_setting_t &setting);
    void play_at(int key); // a ripple or fade that the key shows
    void wake();
    std::function<void(int key)> on_cycle_end;

private:
    struct running_effect {
        std::unique_ptr<key_effect> effect;
        QTimer timer; // rests while the effect has no work
    };

    void add(const key_effect_settings &settings);
    void tick(key_effect &effect);
    void forget(int key);

    const std::function<void()> m_on_change;
    std::map<int, running_effect> m_effects; // by id
};
