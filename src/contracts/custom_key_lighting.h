#pragma once

#include "contracts/lighting.h"

// What a user can set for each key of the keyboards that the monitor lights key by key.

// Not the numbers that the keyboards give their own effects, nor the ids of the module orva.
namespace key_effect_id
{
enum id : int {
    steady = 1,
    blinking = 2,
    breathing = 3,
    heartbeat = 4,
    equalizer = 5,
    ripple = 6,
    wave = 7,
    heat_map = 8,
    fade = 10,
    impulse = 21,
};
}

// When a key shows a setting. Those that say "after" last one cycle of their effect.
namespace key_trigger
{
enum id : int {
    always = 0,
    while_pressed = 1,
    after_release = 2,
    while_any_pressed = 3,
    after_all_released = 4,
    while_flip_shift = 5,
    after_flip_shift = 6,
    while_zone_pressed = 7,
    after_zone_released = 8,
    while_recording = 9,
    for_a_time = 10, // from the key's press on
    for_a_time_by_any = 11,
};
}

using key_chain = QVector<fenk_custom_key_setting_t>; // a key's own setting, then its reactions

#pragma pack(push, 1)
struct marqen_custom_zone_setting_t {
    char16_t name[40] = {};
    quint8 members[251] = {}; // by key
    qint32 key_count = 0;
};
#pragma pack(pop)
static_assert(sizeof(marqen_custom_zone_setting_t) == 335);

// For one profile: every key steady and blue.
inline QVector<key_chain> default_key_chains(int key_count)
{
    QVector<key_chain> chains;
    for (int key = 0; key < key_count; ++key)
        chains.append(key_chain{{.key = key,
            .effect = key_effect_id::steady,
            .red = 10,
            .green = 100,
            .blue = 200,
            .brightness = 100,
            .color_count = 1,
            .colors = {{10, 100, 200}}}});
    return chains;
}
