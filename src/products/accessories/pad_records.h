#pragma once

#include "contracts/lighting.h"
#include "products/base/computer_profiles.h"

// A profile of a lit pad: a byte, eight for each of the two zones, the state of the lighting system, and a
// byte that goes with the choice of the profile. The places are those of the first zone.
namespace pad_profile
{
enum place { mode = 1, speed = 2, brightness = 3, red = 5, alpha = 8, common_state = 17, mark = 18 };
constexpr int size = 19, zone_step = 8, zones = 2;

int speed_level(int speed); // the pad counts down where the effects count up
} // namespace pad_profile

// The five profiles as the pad keeps them: report 6.
struct pad_memory {
    QVector<QByteArray> profiles = five_of(QByteArray::fromHex("00 0907ff00ff0000ff 0907ff00ff0000ff 0000"));

    QByteArray report() const;
    void take(const QByteArray &report);
};

void put(QDataStream &out, const pad_memory &memory);
void get(record_reader &in, pad_memory &memory);

struct pad_records {
    pad_records();
    void add_fields(field_list &fields, common_device_state &common);

    bool m_window_flag = true; // only carried
    QByteArray m_profile_report = QByteArray(1, 2).leftJustified(pad_profile::size, 0);
    QByteArray m_choice_report = QByteArray(1, 4).leftJustified(4, 0);
    pad_memory m_memory;
    QVector<QVector<kaldor_led_setting_t>> m_leds;
    QVector<QMap<int, key_gradient_t>> m_gradients; // by the group of an LED
    bool m_is_switched_on = true;
};
