#pragma once

#include "devices/base/device_link.h"

inline QByteArray bytes_of(const char *hex)
{
    return QByteArray::fromHex(hex);
}

// The wireless headsets take commands in output reports without a number. An answer begins as its question
// did.
inline QByteArray headset_report(const QByteArray &command)
{
    return ('\0' + command).leftJustified(65, 0);
}

inline std::optional<QByteArray> ask_headset(
    device_link &device, const QByteArray &command, int limit, const device_link::matcher &fits = {})
{
    return device.exchange(
        device.control(), [&] { return device.pause(10) && device.write(headset_report(command)); },
        [&](const QByteArray &report) {
            return report.size() > 10 && report[0] == command[0] && (!fits || fits(report));
        },
        limit);
}

inline std::optional<int> ask_headset_version(device_link &device)
{
    const auto answer = ask_headset(
        device, bytes_of("820306"), 1000, [](const QByteArray &report) { return report[1] == '\x83'; });
    return answer ? std::optional(answer->mid(6, 3).toInt()) : std::nullopt;
}
