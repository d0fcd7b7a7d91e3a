#pragma once

#include "devices/base/key_actions.h"
#include "devices/keyboards/mini_air_light.h"

// The keys of a Kaldor2 Mini Air. The keyboard tells of every key that moves; which layer is in use, and
// whether the computer has to act there, is found out here.
class mini_air_keys
{
public:
    mini_air_keys(monitor_device_c &device, const mini_air_records &records, key_actions &actions,
        mini_air_light &light);

    void on_key(int scan_index, bool is_down, int kind);
    void on_light_state(quint8 color_number, quint8 flag);
    void on_game_mode(bool is_on);
    void set_modes(bool is_fn_locked, bool is_game_on);
    void set_fn_lock(bool is_locked) { m_is_fn_locked = is_locked; }

    // The Flip-Shift key of another device.
    void hold_flip_shift(bool is_held);
    void toggle_flip_shift_lock();

    static key_place place_of(int key, bool is_with_fn);

private:
    void on_key_with_fn(int scan_index);
    const key_entry *entry_in_use(int key) const;
    void run(quint16 code, key_place place);
    void lock_flip_shift(bool is_locked, int delay = 0);

    monitor_device_c &m_device;
    const mini_air_records &m_records;
    key_actions &m_actions;
    mini_air_light &m_light;

    bool m_is_fn_held = false;
    bool m_is_fn_locked = false;
    bool m_is_game_on = false;
    bool m_is_flip_shift_held = false;
    bool m_is_flip_shift_locked = false;
    enum class light_key { none, effect, color } m_light_key = light_key::none; // that is down with FN
    quint8 m_light_flag = 0; // of the last light state
};
