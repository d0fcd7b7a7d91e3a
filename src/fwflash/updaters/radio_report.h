#pragma once

#include "fwflash/updaters/bytes.h"

// The mice and receivers with the radio chip take commands in feature report 6:
//
//     06 00 <operation> <6: carries data, 7: asks> <length> <data>
//
// Read back, byte 3 tells how the command stands, and the answer follows from byte 5 on.
namespace radio
{
constexpr int report_id = 6;
constexpr int report_size = 30;
constexpr int longest_data = 25;

enum operation {
    switch_mode = 0x12,
    start_dfu = 0x31,
    dfu_data = 0x32,
    dfu_status = 0x33,
    reboot = 0x34,
    firmware_info = 0x35
};
enum status { pending = 0, done = 8 };

inline QByteArray order(operation code, const QByteArray &data)
{
    return padded(to_bytes({report_id, 0, code, 6, data.size()}) + data, report_size);
}

inline QByteArray question(operation code)
{
    return padded(to_bytes({report_id, 0, code, 7}), report_size);
}
} // namespace radio
