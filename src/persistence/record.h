#pragma once

#include <QColor>

// What device records are made of: packed structures that are stored and sent byte for byte.

#pragma pack(push, 1)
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
