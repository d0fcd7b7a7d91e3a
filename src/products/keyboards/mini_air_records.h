#pragma once

#include "contracts/lighting.h"
#include "persistence/macro_layouts.h"
#include "products/base/common_state.h"
#include "products/keyboards/mini_air_model.h"

namespace mini_air
{
// In the wireless settings. The keyboard tells signal, charging and battery; no apply changes them.
enum wireless_place {
    proximity_level_at = 0, // 1 to 5
    proximity_on_at = 1,
    sleep_on_at = 2,
    hibernate_on_at = 3,
    signal_at = 4,
    sleep_time_at = 5, // both times have 32 bits
    hibernate_time_at = 9,
    warning_level_at = 22,
    warning_on_at = 23,
    icon_on_at = 26,
    charging_at = 27,
    battery_at = 30,
};
} // namespace mini_air

// The settings of a Kaldor2 Mini Air, as the monitor and the configuration program exchange them. The
// keyboard cannot be asked for them: the computer remembers what it was told. All lists are by profile.
struct mini_air_records : grouped_key_state {
    mini_air_records(); // as from the factory

    void add_fields(field_list &fields, common_keyboard_state &common); // in the order of the exchange

    // The delivered file has the keys of one profile, and the light of all five.
    static constexpr char default_file[] = "KALDOR_II_MINI_AIR/default.dat";
    void read_defaults(const settings_file &file);
    void write_defaults(settings_file &file) const;

    void settle(int profile); // its records name it, and lack nothing
    void set_colors(int profile, const QMap<int, QColor> &by_key); // in the backlight record and the key list

    function_word function(int profile, const key_entry &entry) const;
    quint8 light(int profile, mini_air::backlight_place at) const;
    quint8 wireless(mini_air::wireless_place at) const { return quint8(m_wireless.at(at)); }

    std::array<QVector<QByteArray>, mini_air::record_count> m_tables;
    QVector<QByteArray> m_empty_key_maps;
    QVector<QVector<macro_data_t>> m_macros; // by key
    QVector<QMap<int, QVector<kaldor_led_setting_t>>> m_key_colors{profile_count};
    QVector<QMap<int, key_gradient_t>> m_key_gradients{profile_count};
    QByteArray m_wireless;
    quint8 m_region = 0;
};
