#pragma once

#include "persistence/macros.h"

class vhid_client;

// The keys and mouse buttons that macros hold down. All devices share one virtual keyboard and mouse, so its
// reports show what all of them hold.
class held_keys
{
public:
    using holder = const void *;

    explicit held_keys(vhid_client &client)
        : m_client(client)
    {
    }

    void play(holder who, const macro_key_info_t &key);
    void forget_modifiers(holder who);
    void release_all(holder who);

private:
    struct held_key {
        holder who;
        quint8 code;
        bool operator==(const held_key &) const = default;
    };

    void send_keyboard();
    void send_mouse();

    vhid_client &m_client;
    std::vector<held_key> m_held; // in the order of pressing
};
