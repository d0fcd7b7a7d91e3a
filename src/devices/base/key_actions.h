#pragma once

#include "persistence/macro_layouts.h"
#include "products/base/common_state.h"

#include <QTimer>

class monitor_device_c;

// A key in the profile in use, counted from 0. Newer keyboards count each group of keys by itself.
struct key_place {
    int key = 0;
    int group = -1; // -1: the device has none
};

// What the keys of a device do on the computer. The family reads its own reports and calls this.
class key_actions
{
public:
    explicit key_actions(monitor_device_c &device);
    void use_groups(grouped_key_state &groups) { m_groups = &groups; }

    void select_profile(int profile); // a profile button: the device has switched already
    void open_plexa();
    void open_program(key_place place);
    enum launch_kind { launch_program = 49, launch_file = 50, launch_address = 51 };
    void quick_launch(int kind, key_place place);
    void run_os_function(int code);
    void scroll_sideways(bool to_right);

    // As the newer devices number all of these: 1 program, 2 the configuration program, 3 and 4 countdown,
    // 5 to 7 quick launch, 8 to 19 and 35 to 55 functions of the desktop.
    void run_function(int code, key_place place);

    // The device changes the volume itself; only its sound is wanted.
    enum media_function { previous_track, next_track, play_pause, stop, mute, volume_up, volume_down };
    void run_media_function(int function); // anything else does nothing

    // One of the suite's timers. One runs at a time; ten seconds before the end it is heard.
    void start_countdown(key_place place);
    void stop_countdown();

    // State 0: pressed.
    void act_on_partner(key_place place, quint8 key_state); // another device of the maker
    void play_macro(int key, int key_state, const macro_data_t &macro);
    void expect_macros(); // for the constructor of a family whose macros the computer plays

private:
    void on_countdown();
    void clear_countdowns(); // in the settings; the timer goes on

    monitor_device_c &m_device;
    grouped_key_state *m_groups = nullptr;
    QTimer m_countdown;
    bool m_is_end_announced = false;
};
