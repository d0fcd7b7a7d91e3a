#include "devices/keyboards/mini_air_keys.h"

#include "contracts/effect_setting.h"
#include "contracts/monitor_kernel.h"
#include "devices/keyboards/mini_air_commands.h"
#include "platform/session.h"

using namespace mini_air;

mini_air_keys::mini_air_keys(
    monitor_device_c &device, const mini_air_records &records, key_actions &actions, mini_air_light &light)
    : m_device(device)
    , m_records(records)
    , m_actions(actions)
    , m_light(light)
{
}

key_place mini_air_keys::place_of(int key, bool is_with_fn)
{
    const key_row *row = keys().find(key);
    return {key, row && row->second && (!row->second_is_fn || is_with_fn) ? shifted : alone};
}

void mini_air_keys::on_key(int scan_index, bool is_down, int kind)
{
    constexpr int fn_kind = 5;
    const int key = key_of_scan_index(scan_index, m_records.m_region);
    m_light.input().on_key_state(is_down, key);
    if (key == key_id::fn && kind == fn_kind) {
        m_is_fn_held = is_down;
        if (!is_down || m_light.effect() != page_effect::off)
            m_light.refresh();
    } else if (key == key_id::caps_lock) {
        m_is_flip_shift_held = is_down;
        m_actions.act_on_partner({key, alone}, !is_down);
    } else if (!is_down) {
        m_light_key = light_key::none;
    } else {
        if (m_is_fn_held)
            on_key_with_fn(scan_index);
        if (const key_entry *entry = entry_in_use(key))
            run(m_records.function(m_device.current_profile(), *entry).code, {entry->slot, entry->group});
    }
}

// Left and right choose the effect; up and down the colour, which the keyboard tells next.
void mini_air_keys::on_key_with_fn(int scan_index)
{
    enum { up = 32, down = 40, left = 79, right = 80 };
    if (scan_index == left || scan_index == right) {
        m_light.step_effect(scan_index == right);
        m_light_key = light_key::effect;
    } else if ((scan_index == up || scan_index == down) && m_light_key == light_key::none) {
        m_light_key = light_key::color;
    }
}

void mini_air_keys::on_light_state(quint8 color_number, quint8 flag)
{
    if (m_light_key == light_key::effect)
        return;
    const bool is_raised = std::exchange(m_light_flag, flag) != 1 && flag == 1;
    if (m_light.effect() != page_effect::fully_lit)
        return;
    if (is_raised)
        m_light.send_key_colors();
    if (m_light_key == light_key::color)
        m_light.take_preset_color(color_number);
}

// FN held against its lock gives the functions of the game mode.
const key_entry *mini_air_keys::entry_in_use(int key) const
{
    const key_row *row = keys().find(key);
    if (!row)
        return nullptr;
    if (m_is_fn_held != m_is_fn_locked)
        return row->second_is_fn ? row->entry(key_layer::second) : nullptr;
    if (m_is_fn_held || (m_is_game_on && !m_is_flip_shift_held))
        return row->entry(key_layer::primary);
    return m_is_game_on && !row->second_is_fn ? row->entry(key_layer::second) : nullptr;
}

void mini_air_keys::run(quint16 code, key_place place)
{
    enum {
        dpi_up = 0x0202,
        dpi_down,
        shut_down = 0x0501,
        sleep,
        open_suite = 0x0D07,
        mute_microphone,
        brighter = 0x0D0F,
        darker,
    };
    switch (code) {
    case dpi_up:
    case dpi_down:
        if (m_device.kernel())
            m_device.kernel()->step_dpi_all(code == dpi_up);
        return;
    case shut_down:
    case sleep: // a key that is let go must not wake the computer again
        return m_device.worker().run(
            [](device_link &device) { order(device, set_notifications, to_bytes({0}), 1); },
            code == sleep ? suspend : power_off);
    case open_suite:
        return m_actions.open_plexa();
    case mute_microphone:
        return m_actions.run_os_function(1);
    case brighter:
    case darker:
        return m_light.step_brightness(code == brighter);
    }
    if (function_code::type_of(code) == function_code::type_of(function_code::program))
        m_actions.run_function(code & 0xFF, place);
}

// --- modes ---

void mini_air_keys::set_modes(bool is_fn_locked, bool is_game_on)
{
    m_is_fn_locked = is_fn_locked;
    m_is_game_on = is_game_on;
}

void mini_air_keys::on_game_mode(bool is_on)
{
    m_is_game_on = is_on;
    if (!is_on || m_is_flip_shift_locked)
        lock_flip_shift(is_on);
    if (!is_on && m_light.effect() == page_effect::fully_lit)
        m_light.refresh();
}

void mini_air_keys::hold_flip_shift(bool is_held)
{
    m_is_flip_shift_held = is_held;
    lock_flip_shift(is_held, short_pause);
}

void mini_air_keys::toggle_flip_shift_lock()
{
    m_is_flip_shift_held = m_is_flip_shift_locked = !m_is_flip_shift_locked;
    lock_flip_shift(m_is_flip_shift_locked);
}

void mini_air_keys::lock_flip_shift(bool is_locked, int delay)
{
    constexpr int by_computer = 2;
    m_device.worker().run([=](device_link &device) {
        device.pause(delay);
        order(device, mini_air::lock_flip_shift, to_bytes({is_locked, by_computer}));
    });
}
