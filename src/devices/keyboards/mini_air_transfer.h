#pragma once

#include "devices/keyboards/mini_air_commands.h"
#include "products/keyboards/mini_air_records.h"

// The settings of a Kaldor2 Mini Air as the requests that bring them to the keyboard.
namespace mini_air
{
struct setting {
    enum step_t { profiles, power, game_keys, function_keys, flip_shift_keys, macros, brightness };

    step_t step;
    int profile; // 0 for what all profiles share
    const command *what;
    QByteArray values; // none: there is nothing to send
    QByteArray more = {}; // the steps of a macro; for the brightness, the record whose change asks for it
};

// By their place in this list, which is the order of writing and the same for all records.
std::vector<setting> list_settings(const mini_air_records &records, const profile_setting_t &profiles);
constexpr int profile_place = 0, profile_count_place = 1;

QVector<int> find_changes(const std::vector<setting> &before, const std::vector<setting> &now);

// On the device's thread. Returns the places of those that did not arrive.
QVector<int> write_settings(device_link &device, const std::map<int, setting> &by_place);

QByteArray used_profiles(int count); // the values of set_profile_count
} // namespace mini_air
