#pragma once

#include <QMap>
#include <QString>
#include <QVector>

#include <algorithm>

// What the suite keeps for each of a device's profiles, whatever the device. The monitor and the
// configuration program store and exchange these records byte by byte; reserved bytes travel unchanged.

constexpr int profile_count = 5;
constexpr int programs_per_profile = 5;
constexpr int longest_program_path = 255;

inline QString default_profile_name(int index)
{
    return QString("Default%1").arg(index + 1);
}

// Texts of fixed width end with a zero.
template <size_t Width> QString get_text(const char16_t (&field)[Width])
{
    return QString::fromUtf16(field, int(std::find(field, field + Width, u'\0') - field));
}

template <size_t Width> bool set_text(char16_t (&field)[Width], const QString &text) // false when cut
{
    std::fill_n(field, Width, u'\0');
    std::copy_n(text.utf16(), std::min(size_t(text.size()), Width - 1), field);
    return size_t(text.size()) < Width;
}

struct profile_data_t {
    char16_t name[50] = {};
    quint8 reserved_100[4] = {};
    quint8 volume = 50; // of the device's sounds, in percent
    quint8 option = 0;
    quint8 auto_switch = 0; // whether programs in front select the profile
    quint8 custom_image = 0;
    quint8 reserved_108[4] = {};
};
static_assert(sizeof(profile_data_t) == 112);

// The programs that select a profile.
struct game_file_name_t {
    char16_t path[programs_per_profile][longest_program_path + 1] = {};
};
static_assert(sizeof(game_file_name_t) == 2560);

struct sound_data_t {
    quint8 switches = 0;
    quint8 reserved_1 = 0;
};

enum sound_switch : quint8 {
    dpi_sound = 1,
    profile_sound = 2,
    sensitivity_sound = 4,
    volume_sound = 8,
    macro_sound = 32, // while a macro is recorded on the device
};

struct main_sub_data_t {
    qint32 reserved[2] = {};
    qint32 desktop_profile = -1; // the profile for when no program is in front; -1 for none
};
static_assert(sizeof(main_sub_data_t) == 12);

// Feature report 5: the profile that the device uses.
struct profile_setting_t {
    quint8 report = 5;
    quint8 size = 4;
    quint8 current = 0;
    quint8 count = 1;

    bool operator==(const profile_setting_t &) const = default;
};

struct mouse_common_data_ex_t {
    quint8 bytes[4] = {0, 6, 6, 6};
};

struct kb_common_data_t {
    quint8 byte = 0; // means something else on each keyboard
};

struct kb_sound_fb_data_t {
    quint8 theme = 0; // of the typing sounds; 0: none
    quint8 macros = 0; // bit 0 of these two: on
    quint8 profiles = 0;
    quint8 wake_up = 0;
    quint8 sleep = 0;
};
static_assert(sizeof(kb_sound_fb_data_t) == 5);

struct favorite_t {
    quint8 bytes[4] = {};
};

#pragma pack(push, 1)
// A key that starts one of the suite's timers.
struct button_timer_t {
    qint32 timer_id = 0;
    quint8 reserved_4[2] = {};
    quint8 is_running = 0;
    qint32 seconds = 0; // of the running countdown
};

// A key that acts on another device.
struct parl_key_info_t {
    quint16 vendor_id = 0;
    quint16 product_id = 0;
    quint8 function = 0;
    quint8 reserved_5[70] = {};
};
#pragma pack(pop)
static_assert(sizeof(button_timer_t) == 11 && sizeof(parl_key_info_t) == 75);

// By key index.
using button_timers = QMap<int, button_timer_t>;
using quick_launches = QMap<int, QString>;
using parl_key_infos = QMap<int, parl_key_info_t>;
