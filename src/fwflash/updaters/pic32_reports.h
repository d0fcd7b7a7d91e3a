#pragma once

#include "fwflash/updaters/bytes.h"
#include "fwflash/updaters/hex_records.h"

// The boot loader of the wireless headsets takes output reports without an id: a length, a command, data. An
// image travels record by record; byte 4 of each answer is 0 when the record was written.
namespace pic32
{
constexpr int longest_record = 57;

enum command { query = 1, erase = 2, program = 3, start_application = 5, sign = 6 };

inline QByteArray report(const QByteArray &content)
{
    return padded('\0' + content, 65);
}

// To the application, which wants to be sure.
inline QByteArray enter_boot_loader()
{
    return report(to_bytes({3, 0}) + QByteArray::fromHex("56 58 2D 42 4F 4F 54 2D 9C 63 A5 5A 0F F0 81"));
}

inline QByteArray command_report(command code)
{
    return report(to_bytes({2, code}));
}

inline QByteArray record_bytes(const hex_record &record)
{
    return to_bytes({record.data.size()}) + big_endian(record.address, 2) + char(record.type) + record.data
        + char(record.checksum);
}

inline QByteArray program_report(const hex_record &record)
{
    return report(to_bytes({record.data.size() + 7, program}) + record_bytes(record));
}

inline bool is_written(const QByteArray &answer)
{
    return answer.size() > 4 && answer[4] == 0;
}
} // namespace pic32
