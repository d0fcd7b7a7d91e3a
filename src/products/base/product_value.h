#pragma once

#include <QByteArray>
#include <QVector>

#include <functional>

// One number of a product's state, wherever its bytes stand. Pages know it by its name.
struct product_value {
    std::function<int(int profile)> get;
    std::function<void(int profile, int value)> set; // empty for what the device only tells
    int factory = 0; // what the reset of its control brings back
    int lowest = 0; // for controls that take their range from the product
    int highest = 0;
};

// Where in a record a number stands.
struct value_place {
    int at = 0;
    quint8 mask = 0xFF; // its bits
    bool is_signed = false;
    int zero = 0; // what the record holds for 0
    int factory = 0;
};

product_value value_in(QVector<QByteArray> &records, const value_place &place); // one for each profile
product_value value_in(QByteArray &record, const value_place &place); // one for all

// A byte of a structure that each profile has, or one of its bits.
template <class Record>
product_value value_in(QVector<Record> &records, quint8 Record::*byte, quint8 mask = 0xFF)
{
    const int shift = qCountTrailingZeroBits(mask);
    return {
        .get = [=, &records](int profile) { return (records.at(profile).*byte & mask) >> shift; },
        .set =
            [=, &records](int profile, int value) {
                quint8 &held = records[profile].*byte;
                held = quint8((held & ~mask) | (value << shift & mask));
            },
        .factory = (Record().*byte & mask) >> shift,
    };
}

// The values that the controls of the suite show. A plain control shows any other.
namespace value
{
inline constexpr char polling_rate[] = "polling_rate"; // 0 to 3: 125 to 1000 times a second
inline constexpr char sensitivity[] = "sensitivity"; // -5 to 5
inline constexpr char sensitivity_y[] = "sensitivity_y";
inline constexpr char angle_snapping[] = "angle_snapping";
inline constexpr char debounce[] = "debounce";
inline constexpr char lift_off[] = "lift_off";

inline constexpr char caps_lock[] = "caps_lock"; // the key's function
inline constexpr char fn_key[] = "fn_key";

inline constexpr char sound_volume[] = "sound_volume";
inline constexpr char dpi_sound[] = "dpi_sound";
inline constexpr char profile_sound[] = "profile_sound";
inline constexpr char sensitivity_sound[] = "sensitivity_sound";
inline constexpr char volume_sound[] = "volume_sound";
inline constexpr char macro_sound[] = "macro_sound";
inline constexpr char typing_sound[] = "typing_sound";
inline constexpr char wake_up_sound[] = "wake_up_sound";
inline constexpr char sleep_sound[] = "sleep_sound";

inline constexpr char volume_light[] = "volume_light";
inline constexpr char sleep_effect[] = "sleep_effect";
inline constexpr char sleep_time[] = "sleep_time";
} // namespace value
