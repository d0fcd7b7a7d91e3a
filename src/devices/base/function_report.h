#pragma once

#include "devices/base/key_actions.h"

#include <span>

// Input report 3, in which most mice and keyboards tell what the user has done:
//
//     03 <length, or a further value> <function> <value> <0: pressed>
//
// Each family has its own numbers for the functions, and a table of them.
struct function_report {
    static constexpr int id = 3;

    QByteArray bytes;
    int first_key = 1; // mice count keys and profiles from 1, keyboards from 0

    quint8 at(int place) const { return place < bytes.size() ? quint8(bytes[place]) : 0; }
    int function() const { return bytes.size() < 5 ? -1 : at(2); }
    quint8 value() const { return at(3); }
    quint8 state() const { return at(4); }
    bool is_press() const { return state() == 0; }
    key_place key() const { return {value() - first_key}; }
};

// What a function means wherever it has a number.
enum class report_action {
    change_profile, // as the next, with a word in the log
    switch_profile,
    reset_news,
    open_plexa,
    open_program,
    start_countdown,
    stop_countdown,
    media,
};

struct report_function {
    quint8 code;
    report_action action;
};

void run_report_function(monitor_device_c &device, key_actions &keys,
    std::span<const report_function> functions, const function_report &report);
