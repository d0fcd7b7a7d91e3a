#pragma once

#include "products/base/computer_profiles.h"
#include "products/headsets/record_number.h"

// A profile of a headset of the audio SDK.
namespace main_setting
{
using enum record_number::kind_t;
constexpr record_number mic_volume{13, float32}, sample_rate{43, int32}, bit_depth{47, int32},
    mic_sample_rate{51, int32}, surround_on{64}, surround_mode{65, int32}, eq_preset{73, int32},
    eq_bands{77, int32}, eq_on{117}, brilliance_on{136}, brilliance{137, int32}, clarity_on{141},
    clarity{142, int32}, noise_suppression{146, int32}, noise_cancelling_on{150}, voice_on{151},
    voice{152, int32}, effect{156}, speed{157}, brightness{158}, alpha{159}, red{160}, common_state{164},
    cycle_colors{165};
constexpr int curve_aside = 118; // only the pages use these ten bytes
} // namespace main_setting

// What the wireless one has for all profiles.
namespace wireless_setting
{
constexpr record_number shutdown_on{0}, shutdown_time{1, record_number::int32}, sidetone{5}, sidetone_on{6},
    popup_on{10}, icon_on{13};
}

struct sdk_headset_records {
    static bool is_wireless(int type);
    void set_radio_format();
    void add_fields(int type, field_list &fields, common_device_state &common);
    int battery_percent() const { return m_battery < 0 || m_battery > 5 ? 0 : std::min(25 * m_battery, 100); }

    QVector<QByteArray> m_settings;
    QByteArray m_wireless = make_record(14,
        {{wireless_setting::shutdown_time, 1800}, {wireless_setting::sidetone, 50},
            {wireless_setting::sidetone_on, 1}});
    QVector<qint8> m_keen_ear = QVector<qint8>(profile_count);
    qint8 m_battery = 0; // 0 to 5
    quint8 m_is_connected = false;
};
