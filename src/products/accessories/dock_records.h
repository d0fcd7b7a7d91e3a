#pragma once

#include "products/base/computer_profiles.h"

// A profile of the Vask XP Air's dock is its report 2: eight bytes for each LED. The places are those of the
// first LED.
namespace dock_setting
{
enum place { effect = 2, speed = 3, brightness = 4, red = 6, alpha = 9 };
constexpr int leds = 4, led_step = 8;
constexpr int version = 2; // in what the monitor tells of the dock
} // namespace dock_setting

struct dock_records {
    void add_fields(field_list &fields, common_device_state &common)
    {
        common.m_profile.count = profile_count;
        common.add_common_fields(fields);
        fields.add(
            common.m_profile, {.key = "m_profile_setting", .sent = false}, common_device_state::is_valid);
        fields.add(m_settings, {.key = "m_main_setting", .part = "settings"});
        fields.add(m_custom_colors, {.key = "CustomColors", .part = "colors"});
        fields.add(m_info, {.comes_back = false});
    }

    QVector<QByteArray> m_settings = five_of(QByteArray::fromHex(
        "0200 0912fa00ff0000ff 0912fa00ff7d00ff 0912fa00ffff00ff 0912fa007dff00ff 0000000000"));
    QByteArray m_custom_colors = QByteArray(35, 0); // of the page's colour picker
    QByteArray m_info = QByteArray::fromHex("09 09 00 000000000000");
};
