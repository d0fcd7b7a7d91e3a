#pragma once

#include "devices/base/device_link.h"
#include "foundation/bytes.h"

#include <QColor>

// The Kaldor2 Mini Air takes one short request for each setting, on its cable as through its receiver:
//
//     07 <length from here on> <command> <sub-command> <values>          a feature report of 64 bytes
//     07 .. <command> <sub-command> <E0: refused>                        the answer, an input report
//
// A question is answered twice; the second answer has the values from byte 4 on. Colours and macros follow in
// numbered pieces, which are not answered. All of this runs on the device's thread.
namespace mini_air
{
struct command {
    quint8 number;
    quint8 sub;
    const char *done; // for the debug output
    const char *failed;
    int least_values = 0; // zeros fill up
};

// clang-format off
constexpr command
    set_profile = {0x51, 0x01, "set_profile_ok", "set_profile_fail"},
    set_profile_count = {0x5A, 0x01, "set_profile_count_using_ok", "set_profile_count_using_fail"},

    set_proximity_sensor = {0x74, 0x01, "set_proximity_sensor_ok", "set_proximity_sensor_fail"},
    set_proximity_switch = {0x74, 0x0A, "set_proximity_switch_ok", "set_proximity_switch_fail"},
    set_sleep_time = {0x54, 0x01, "set_sleep_mode_time_ok", "set_sleep_mode_time_fail"},
    set_sleep_switch = {0x54, 0x02, "set_sleep_mode_switch_ok", "set_sleep_mode_switch_fail"},
    set_hibernate_time = {0x54, 0x03, "set_hibernate_mode_time_ok", "set_hibernate_mode_time_fail"},
    set_hibernate_switch = {0x54, 0x04, "set_hibernate_mode_switch_ok", "set_hibernate_mode_switch_fail"},

    get_battery = {0x40, 0x01, "read_battery_timer_trigger_ok:", "Send battery command failed"},
    get_charging = {0x42, 0x01, "", "Read charging status failed"},
    get_signal = {0x80, 0x00, "", "Read_signal_strength_failed"},
    get_version = {0x52, 0x81, "", ""}, // of the keyboard, also through the receiver
    get_region = {0x53, 0x81, "k2_get_language_version_ok:", "get_language_version_fail"},
    pair_receiver = {0x53, 0x02, "", "send_dongle_pair_cmd_fail"},
    reset_all = {0x50, 0x00, "send_reset_cmd_thread_ok", "send_reset_cmd_thread_fail"},

    start_key_frames = {0x33, 0x01, "", "set_led1_direct_color-cmd1_fail"},
    start_strip_frames = {0x33, 0x02, "", "set_led2_direct_color_cmd1_fail"},
    set_effect = {0x33, 0x03, "set_led_effect_ok", "set_led_effect_fail"},
    set_level = {0x33, 0x06, "k2_set_led_bright_level_ok", "k2_set_led_bright_level_fail"},
    set_key_colors = {0x34, 0x01, "set_led_custom_color_OK", "set_led_custom_color_fail"},
    set_strip_colors = {0x34, 0x02, "set_led2_custom_color_OK", "set_led2_custom_color_fail"},
    use_own_colors = {0x34, 0x05, "", "set_custom_color_enable_fail"},

    set_notifications = {0x88, 0x00, "", "set_key_notification_fail"},
    lock_flip_shift = {0x24, 0x01, "k2_set_func_key_lock_unlock_ok", "k2_set_func_key_lock_unlock_fail"},
    get_modes = {0x24, 0x03, "k2_get_mode_ststus_ok", "get_get_mode_ststus_fail"},
    set_game_key = {0x15, 0x01, "k2_set_game_mode_key_ok:", "k2_set_game_mode_key_fail"},
    set_function_key = {0x15, 0x01, "k2_set_fn_key_vector_data_ok:", "k2_set_fn_key_vector_data_fail"},
    set_key_with_fn = {0x15, 0x06, "k2_set_fn_key_vector_data_ok:", "k2_set_fn_key_vector_data_fail"},
    set_flip_shift_key = {0x18, 0x06, "k2_set_fs_mode_key_ok:", "k2_set_fs_mode_key_fail", 15},
    set_macro = {0x21, 0x01, "set_macro_ok", ""};
// clang-format on

constexpr int short_pause = 50, long_pause = 150; // ms that the keyboard needs after a request

QByteArray make_request(const command &what, const QByteArray &values = {});

bool order(device_link &device, const command &what, const QByteArray &values = {}, int tries = 5);
std::optional<QByteArray> ask(device_link &device, const command &what, const QByteArray &values = {});
std::optional<int> ask_byte(device_link &device, const command &what);

bool send_reset(device_link &device);
bool send_macro(device_link &device, const QByteArray &head, const QByteArray &steps);

// Lights: the keys, and the strip of second LEDs. Colours are red, green and blue for each LED.
enum zone { key_zone = 1, strip_zone = 2 };
QByteArray to_wire(const QVector<QColor> &colors);
void start_frames(device_link &device);
void enter_direct_mode(device_link &device); // frames in, notifications out
bool send_frame(device_link &device, zone to, const QByteArray &colors);
void send_black_frames(device_link &device);
void send_own_colors(device_link &device, zone to, int profile, const QByteArray &colors); // to be kept
void send_effect(device_link &device, int profile, int effect, int speed); // as the pages count the speed
} // namespace mini_air
