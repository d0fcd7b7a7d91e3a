#pragma once

#include "devices/base/device_link.h"

inline constexpr char headset_firmware_text[] = // for the log
    "Device : Device = %1, PLEXA supported FW = %2, Current device FW = %3";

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

inline std::optional<QByteArray> ask_headset(device_link &device, const QByteArray &command, int limit,
    const device_link::matcher &fits = {}, bool *is_sent = nullptr)
{
    const auto send = [&] {
        const bool is_written = device.pause(10) && device.write(headset_report(command));
        if (is_sent)
            *is_sent = is_written;
        return is_written;
    };
    return device.exchange(
        device.control(), send,
        [&](const QByteArray &report) {
            return report.size() > 10 && report[0] == command[0] && (!fits || fits(report));
        },
        limit);
}

inline int headset_version_in(const QByteArray &answer) // to 82 03 06
{
    int version = 0;
    for (const char digit : answer.mid(6, 3))
        version = 10 * version + (digit >= '0' && digit <= '9' ? digit - '0' : 0);
    return version;
}
