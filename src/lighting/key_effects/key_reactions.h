#pragma once

#include "lighting/key_effects/key_lights.h"

#include <QMap>

// What the user has set for one profile of a keyboard, key by key.
struct custom_key_lighting {
    QVector<key_chain> chains; // by key
    QVector<marqen_custom_zone_setting_t> predefined_zones;
    QVector<marqen_custom_zone_setting_t> custom_zones;
    int ring_width = 1;
    bool answers_every_release = false; // with after_all_released, as the Fenk does
};

// Shows on each key its own setting, or the strongest of its reactions that something has set off.
class key_reactions
{
public:
    explicit key_reactions(key_lights &lights);
    ~key_reactions() { m_lights.on_cycle_end = nullptr; }

    void start(const custom_key_lighting &lighting);
    void stop(); // the lights too

    // On a keyboard with one light for all keys the key is 0, and the switch tells them apart.
    void on_key(int key, bool is_pressed) { on_key(key, is_pressed, key); }
    void on_key(int key, bool is_pressed, int key_switch);
    void set_flip_shift(bool is_on);
    void set_recording(bool is_on);

private:
    using setting = fenk_custom_key_setting_t;
    using condition = std::function<bool(const setting &)>;

    struct timed_reaction {
        setting shown;
        qint64 end;
    };

    void on_press(int key);
    void on_release(int key);
    void on_cycle_end(int key);
    void watch_times();

    void for_each(int trigger, const std::function<void(int key, const setting &)> &action) const;
    void begin(int trigger, const condition &applies = {});
    void end(int trigger, const condition &applies = {});
    void react(int key, const setting &reaction);
    void react_again(int key, const setting &reaction);
    void leave(int key, int trigger);

    const setting *last_of(int key, int trigger) const;
    bool still_holds(const setting &reaction) const;
    bool is_in_zone(int key, const setting &reaction) const;
    bool is_zone_held(const setting &reaction) const;

    key_lights &m_lights;
    custom_key_lighting m_lighting;
    QMap<int, int> m_held; // by switch: the key that it lights
    bool m_is_flip_shift = false;
    bool m_is_recording = false;
    std::map<std::pair<int, int>, timed_reaction> m_timed; // by trigger and key
    QTimer m_timer;
};
