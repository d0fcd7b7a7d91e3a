#include "simulated/devices/keyboard_firmware.h"

#include "keys/keyboard_layout.h"

namespace
{
enum code : quint16 {
    previous_track = 0x0302,
    volume_up = 0x0307,
    volume_down = 0x0308,
    open_suite = 0x0B02,
    stop_timer = 0x0B04,
    first_system_function = 0x0B08,
    last_system_function = 0x0B37,
    game_mode = 0x0F03,
    shift_1 = 0x0F11,
    ctrl_1 = 0x0F21,
};

// Ten functions are hotkeys with a code of their own.
function_word spelt_out(const function_word &function)
{
    constexpr int usage_of_1 = 30;
    for (const auto &[first, modifier] : {std::pair{shift_1, 2}, std::pair{ctrl_1, 4}})
        if (const int digit = function.code - first; digit >= 0 && digit < 5)
            return {function_code::hotkey, quint8(modifier), quint8(usage_of_1 + digit)};
    return function;
}
} // namespace

QByteArray keyboard_firmware::function_report(quint16 code, int slot, bool down)
{
    const auto report = [down](int function, int value, int kind = 5) {
        const char bytes[] = {3, char(kind), char(function), char(value), !down};
        return QByteArray(bytes, sizeof bytes);
    };
    if (code >= previous_track && code <= volume_down)
        return report(0x0B, 33 + code - previous_track);
    if (code >= first_system_function && code <= last_system_function)
        return report(0x11, slot, (code & 0xFF) - 7);
    if (kind_of(code) == function_kind::partner)
        return report(0xFF, slot);
    switch (code) {
    case function_code::macro:
        return report(0x03, slot + 1);
    case function_code::program:
        return report(0x07, slot);
    case function_code::document:
    case function_code::folder:
        return report(0x11, slot, 50);
    case function_code::website:
        return report(0x11, slot, 51);
    case function_code::timer:
        return report(0x0D, slot);
    case stop_timer:
        return report(0x0E, slot);
    case function_code::volume_knob:
        return function_report(volume_up, slot, down);
    case open_suite:
        return down ? report(0x10, 0) : QByteArray();
    }
    return {};
}

keyboard_firmware::action keyboard_firmware::look_up(const key_table &keys, const key_row &key) const
{
    const auto of = [&](const key_entry &entry) {
        const function_word function = spelt_out(keys.read(key_record(entry.record), entry));
        return action{function, function.code == function_code::macro ? entry.macro_slot() : entry.slot};
    };
    const bool is_with_fn = key.id == key_id::fn || (m_has_fn && key.second_is_fn);
    if (const quint8 printed = keyboard_key(key.id).usage; printed && !m_is_game_on && !is_with_fn)
        return {{quint16(function_code::key | printed)}};
    if (key.second && (key.second_is_fn ? m_has_fn : m_is_flipped) && of(*key.second).function.code)
        return of(*key.second);
    if (key.primary)
        return of(*key.primary);
    const quint8 usage = quint8(key_record(keys.key_map).at(key.usage_at));
    return {{quint16(usage ? function_code::key | usage : 0)}};
}

void keyboard_firmware::move_key(const key_table &keys, int id, bool down, typed_input &output)
{
    const key_row *key = keys.find(id);
    if (!key || down == m_held.contains(id))
        return;
    if (down)
        m_held[id] = look_up(keys, *key);
    const auto [function, slot] = down ? m_held[id] : m_held.take(id);
    const quint16 code = function.code;
    if (code == function_code::flip_shift || code == function_code::flip_shift_all)
        m_is_flipped = down;

    if (code == function_code::fn)
        m_has_fn = down;
    else if (code == game_mode)
        m_is_game_on ^= down;
    else if (function_code::type_of(code) == function_code::key)
        output.key(quint8(code), down);
    else if (code == function_code::hotkey)
        output.hotkey(function.modifiers, function.usage, down);
    else if (code == function_code::macro && !macro_at(slot).steps.isEmpty())
        macro_at(slot).trigger(down, output);
    else if (code != function_code::none && code != function_code::flip_shift)
        carry_out_own(code, slot, down);
}
