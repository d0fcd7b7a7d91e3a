#pragma once

#include "contracts/monitor_device.h"
#include "devices/base/device_link.h"

// The keyboards that take their frames as feature report 24, among their settings.

constexpr int frame_report_gap = 3; // ms

inline QByteArray empty_frame_report(int size)
{
    return (QByteArray(1, 24) + char(size)).leftJustified(size, 0);
}

// A keyboard that stays busy has taken the frame all the same.
inline bool send_frame_report(device_link &device, const QByteArray &frame)
{
    return device.set_feature(frame, {.status_delay = 15, .status_tries = 5}) != report_failed;
}

// Report 19 tells who lights the keyboard.
inline QByteArray light_owner_report(bool is_by_suite)
{
    return (QByteArray("\x13\x08") + char(is_by_suite)).leftJustified(8, 0);
}
