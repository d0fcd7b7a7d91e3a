#include "fwflash/updaters/hex_records.h"

#include "fwflash/updaters/bytes.h"
#include "fwflash/updaters/firmware_failure.h"
#include "fwflash/updaters/firmware_files.h"
#include "fwflash/updaters/image_cipher.h"

#include <QtEndian>

namespace
{
QByteArrayList lines_of(const QByteArray &text)
{
    QByteArrayList lines = QByteArray(text.constData()).replace("\r\n", "\n").split('\n'); // up to a NUL
    if (lines.last().isEmpty())
        lines.removeLast();
    return lines;
}

// The bytes behind the first character: a count, that many, and `more`. Empty when the line lacks a digit.
QByteArray counted_bytes(const QByteArray &line, int more)
{
    const int size = 1 + int(number_at(QByteArray::fromHex(line.mid(1, 2)), 0)) + more;
    const QByteArray digits = line.mid(1, 2 * size);
    const bool is_whole = digits.size() == 2 * size
        && std::all_of(digits.begin(), digits.end(), [](quint8 digit) { return isxdigit(digit); });
    return is_whole ? QByteArray::fromHex(digits) : QByteArray();
}

hex_records load(const QString &path, const QString &if_missing, const auto &parse)
{
    const std::optional<QByteArray> text = decode_firmware_image(read_image(path, if_missing));
    const std::optional<hex_records> records = text ? parse(*text) : std::nullopt;
    require(records.has_value(), path + " is damaged");
    return *records;
}
} // namespace

std::optional<hex_records> parse_intel_hex(const QByteArray &text, int longest)
{
    hex_records records;
    bool has_data = false;
    for (const QByteArray &line : lines_of(text)) {
        const QByteArray all = counted_bytes(line, 4);
        if (!line.startsWith(':') || all.isEmpty() || quint8(sum_of(all)) != 0)
            return std::nullopt;
        const hex_record record = {qFromBigEndian<quint16>(all.constData() + 1), quint8(all[3]),
            all.mid(4, all.size() - 5), quint8(all.back())};
        if (record.type > hex_record::last_type || record.data.size() > longest)
            return std::nullopt;
        records += record;
        has_data |= record.type == hex_record::data_type && !record.data.isEmpty();
        if (record.type == hex_record::end_type)
            return has_data ? std::optional(records) : std::nullopt;
    }
    return std::nullopt;
}

std::optional<hex_records> parse_flash_text(const QByteArray &text)
{
    constexpr int longest_line = 64;
    hex_records records;
    for (QByteArray line : lines_of(text)) {
        const QByteArray all = line.size() < 13 ? QByteArray() : counted_bytes(line.replace(11, 2, "00"), 5);
        if (all.isEmpty() || line.size() > longest_line)
            return std::nullopt;
        records += {.address = qFromBigEndian<quint32>(all.constData() + 1), .data = all.mid(6)};
    }
    return records.isEmpty() ? std::nullopt : std::optional(records);
}

hex_records load_encrypted_hex(const QString &path, int longest, const QString &if_missing)
{
    return load(
        path, if_missing, [longest](const QByteArray &text) { return parse_intel_hex(text, longest); });
}

hex_records load_encrypted_flash_text(const QString &path, const QString &if_missing)
{
    return load(path, if_missing, parse_flash_text);
}
