#include "monitor/input/held_keys.h"

#include "hid/vhid_client.h"

namespace
{
constexpr quint8 first_modifier = 0xE0;

bool is_modifier(quint8 code)
{
    return code >= first_modifier && code < first_modifier + 8;
}

bool is_button(quint8 code)
{
    return code >= macro_key_info_t::left && code <= macro_key_info_t::middle;
}
} // namespace

void held_keys::play(holder who, const macro_key_info_t &key)
{
    const held_key played = {who, key.key_map};
    const auto held = std::ranges::find(m_held, played);
    const bool is_bit = is_modifier(played.code) || is_button(played.code); // which cannot be held twice
    if (key.key_action == macro_key_info_t::press) {
        if (!is_bit || held == m_held.end())
            m_held.push_back(played);
    } else if (key.key_action == macro_key_info_t::release) {
        if (held != m_held.end())
            m_held.erase(held);
    } else if (!is_button(played.code)) {
        return;
    }
    is_button(played.code) ? send_mouse() : send_keyboard();
}

void held_keys::forget_modifiers(holder who)
{
    std::erase_if(m_held, [who](const held_key &key) { return key.who == who && is_modifier(key.code); });
}

void held_keys::release_all(holder who)
{
    std::erase_if(m_held, [who](const held_key &key) { return key.who == who; });
    send_keyboard();
    send_mouse();
}

void held_keys::send_keyboard()
{
    quint8 modifiers = 0;
    std::array<quint8, 6> keys = {};
    size_t count = 0;
    for (const held_key &key : m_held) {
        if (is_modifier(key.code))
            modifiers |= 1 << (key.code - first_modifier);
        else if (!is_button(key.code) && count < keys.size())
            keys[count++] = key.code;
    }
    m_client.send_keyboard(modifiers, keys);
}

void held_keys::send_mouse()
{
    quint8 buttons = 0;
    for (const held_key &key : m_held)
        if (is_button(key.code))
            buttons |= 1 << (key.code - macro_key_info_t::left);
    m_client.send_relative_mouse(buttons, 0, 0, 0);
}
