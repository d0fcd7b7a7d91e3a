#pragma once

#include <QColor>

// The building blocks of device records: packed structures that are stored and sent byte for byte.
//
//     #pragma pack(push, 1)
//     struct function_keys_t : report_head<10, 157> {
//         quint8 layer = 0;
//         quint8 keys[154] = {};
//     };
//     #pragma pack(pop)
//     static_assert(sizeof(function_keys_t) == 157);

#pragma pack(push, 1)

// Most reports begin with their id and their own length, in two bytes from 256 on.
template <quint8 Id, int Length, bool Long = (Length > 255)> struct report_head {
    quint8 report_id = Id;
    quint8 length = Length;
};
template <quint8 Id, int Length> struct report_head<Id, Length, true> {
    quint8 report_id = Id;
    quint16 length = Length;
};

// A report that is passed on without a look at its fields. Offsets count from the report id.
template <quint8 Id, int Length> struct report_record : report_head<Id, Length> {
    quint8 data[Length - sizeof(report_head<Id, Length>)] = {};

    quint8 &operator[](int offset) { return reinterpret_cast<quint8 *>(this)[offset]; }
    quint8 operator[](int offset) const { return reinterpret_cast<const quint8 *>(this)[offset]; }
};

// A QColor as it lies in memory.
struct color_image_t {
    qint32 spec = 0; // 0 invalid, 1 RGB
    quint16 alpha = 0; // an 8-bit component times 257, as the others
    quint16 red = 0;
    quint16 green = 0;
    quint16 blue = 0;
    quint16 pad = 0;
    quint16 reserved = 0;
};

#pragma pack(pop)
static_assert(sizeof(color_image_t) == 16);

color_image_t to_image(const QColor &color);
QColor to_color(const color_image_t &image);

// Many blocks close with the 16-bit sum of the bytes before it.
void store_block_sum(void *block, int sum_at);

// The text as UTF-8, cut between two characters when it is longer.
QByteArray cut_text(const QString &text, int most_bytes);

// A text field ends with a zero byte, or with the field. Half a character at its end is left out.
QString read_text(const void *field, int size);
void write_text(void *field, int size, const QByteArray &text); // the text fits, the rest becomes zero
