#pragma once

#include "keydeck/core/function_table.h"

#include <QTimer>

#include <map>

// One look, step by step: steady, blinking or breathing.
class key_animation
{
public:
    explicit key_animation(const level_look &look)
        : m_look(look)
    {
    }

    const level_look &look() const { return m_look; }
    int period() const; // ms from step to step; 0 when there is one step only
    QColor step();

private:
    level_look m_look;
    int m_level = 0;
    bool m_is_falling = false;
};

// Tells the keyboards the colours of their smart keys, always from the event loop. One timer serves them all,
// and it rests while every key is steady.
class key_animator final : public keydeck_effect_mgr_i
{
public:
    struct key {
        int function;
        keydeck_listener_i *keyboard;
        auto operator<=>(const key &) const = default;
    };

    key_animator();

    void *query_interface(const guid &id) override { return find_interface<keydeck_effect_mgr_i>(this, id); }
    void release() override { } // it belongs to its manager
    void stop_all() override;

    void show(key key, const level_look &look); // the same look runs on undisturbed
    void darken(key key); // the keyboard hears black once
    void forget(key key); // it hears nothing more

private:
    struct entry {
        key_animation animation;
        qint64 due;
    };
    static constexpr qint64 never = std::numeric_limits<qint64>::max();

    void take_steps();
    void wait_for_next();

    std::map<key, entry> m_keys;
    QTimer m_timer;
};
