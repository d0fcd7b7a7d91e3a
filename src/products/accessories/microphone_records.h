#pragma once

#include "products/base/computer_profiles.h"

// The suite sets nothing of the Wicka but its light.
struct microphone_records {
    enum place { effect_at = 1, speed_at = 2, brightness_at = 3, red_at = 5 };

    void add_fields(field_list &fields, common_device_state &common)
    {
        using enum profile_field;
        add_profile_fields(fields, common, {names, programs, desktop, choice, pictures});
        fields.add(m_lights, {.key = "MainSetting", .part = "light"});
        fields.add(m_custom_colors, {.key = "CustomColors", .part = "colors"});
    }

    QVector<QByteArray> m_lights = five_of(QByteArray::fromHex("00 09 06 ff 00 7d641e 000000000000"));
    QByteArray m_custom_colors = QByteArray(35, 0);
};
