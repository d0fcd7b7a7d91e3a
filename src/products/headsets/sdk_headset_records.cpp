#include "products/headsets/sdk_headset_records.h"

#include "foundation/product_types.h"
#include "foundation/siblings.h"

using namespace main_setting;

static QByteArray factory_setting()
{
    QByteArray record = make_record(181,
        {{{0, float32}, 20}, {{4, float32}, -7}, {{8, float32}, -45}, {mic_volume, 60}, {{17, float32}, 30},
            {{34, float32}, 22}, {{38, float32}, -15}, {{42}, 1}, {sample_rate, 96000}, {bit_depth, 24},
            {mic_sample_rate, 44100}, {{69, int32}, 2}, {eq_preset, 10}, {eq_on, 1}, {{128, int32}, 2},
            {{132, int32}, 100}, {brilliance, 6}, {voice, 2}, {effect, 1}, {speed, 6}, {brightness, 255},
            {alpha, 255}, {red, 255}});
    for (int band = 0; const int gain : {0, 2, 1, 0, -1, -1, -1, -1, 0, 0})
        eq_bands.band(band++).put(record, gain);
    return record.left(cycle_colors.at) + QByteArray::fromHex("00afffff 001effff 0050ffff 00c8ffff");
}

// The radio link carries only one format.
void sdk_headset_records::set_radio_format()
{
    for (QByteArray &record : m_settings) {
        sample_rate.put(record, 48000);
        bit_depth.put(record, 16);
        mic_sample_rate.put(record, 48000);
    }
}

static bool give_shutdown_a_time(QByteArray &wireless)
{
    using namespace wireless_setting;
    if (shutdown_on.in(wireless) && !shutdown_time.in(wireless))
        shutdown_time.put(wireless, 1800);
    return true;
}

bool sdk_headset_records::is_wireless(int type)
{
    return is_like(type, {product::ixu_air_headset, product::ixu_air_dongle});
}

void sdk_headset_records::add_fields(int type, field_list &fields, common_device_state &common)
{
    using enum profile_field;
    m_settings = five_of(factory_setting());
    add_profile_fields(fields, common, {choice, desktop, names});
    fields.add(m_settings, {.key = "MainSettings", .part = "settings"});
    add_profile_fields(fields, common, {programs, pictures});
    if (!is_wireless(type))
        return;
    set_radio_format();
    fields.add(m_wireless, {.key = "WirelessSettings"}, give_shutdown_a_time);
    fields.add(m_battery, {.comes_back = false});
    fields.add(m_is_connected, {.comes_back = false});
    fields.add(m_keen_ear, {.key = "KeenEarSetting", .part = "keen_ear"});
}
