#pragma once

#include <QByteArray>
#include <QVector>

#include <optional>

// Images as lines of text. Boot loaders get the records as they stand and work out the addresses themselves.
struct hex_record {
    enum : quint8 { data_type = 0, end_type = 1, last_type = 4 };

    quint32 address = 0;
    quint8 type = data_type;
    QByteArray data;
    quint8 checksum = 0;
};
using hex_records = QVector<hex_record>;

// Intel HEX, up to and with its end record. Nothing for a text with a bad line, a record with more than
// `longest` bytes, no data at all, or no end: that one was cut.
std::optional<hex_records> parse_intel_hex(const QByteArray &text, int longest);

// The text for a headset's external flash: ":" <count> <32-bit address> <unused byte> <data>, without sums.
std::optional<hex_records> parse_flash_text(const QByteArray &text);

// The same from files; they fail the update.
hex_records load_encrypted_hex(const QString &path, int longest, const QString &if_missing = {});
hex_records load_encrypted_flash_text(const QString &path, const QString &if_missing);
