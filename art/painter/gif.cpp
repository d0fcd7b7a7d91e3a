#include "gif.h"

#include "brush.h"

// The pixels as GIF wants them. Its compression is left idle: with 128 colours every code is one byte
// as long as the decoder's table is cleared before it has 256 entries.
static QByteArray pack_pixels(const QImage &image)
{
    const char clear = char(0x80), end = char(0x81);
    QByteArray codes;
    int since_clear = 0;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x) {
            if (since_clear++ % 125 == 0)
                codes += clear;
            codes += image.constScanLine(y)[x];
        }
    codes += end;
    QByteArray blocks(1, 7); // bits of a colour
    for (int i = 0; i < codes.size(); i += 255) {
        const QByteArray block = codes.mid(i, 255);
        blocks += char(block.size()) + block;
    }
    return blocks + '\0';
}

static QByteArray little_endian(int value)
{
    return QByteArray(1, char(value)) + char(value >> 8);
}

QByteArray encode_gif(const QVector<QImage> &frames)
{
    QVector<QRgb> colours;
    for (int i = 0; i < 64; ++i)
        colours << QColor(i * 4, i * 4, i * 4).rgb();
    for (int i = 0; i < 64; ++i)
        colours << colour::mix(i < 32 ? QColor(20, 20, 21) : colour::accent,
            i < 32 ? colour::accent : QColor(Qt::white), (i % 32) / 31.0)
                       .rgb();

    const QByteArray size = little_endian(frames[0].width()) + little_endian(frames[0].height());
    QByteArray gif = "GIF89a" + size + QByteArray("\xe6\0\0", 3); // 128 colours
    for (const QRgb shade : colours)
        gif.append(char(qRed(shade))).append(char(qGreen(shade))).append(char(qBlue(shade)));
    for (const QImage &frame : frames) {
        const QImage pixels = frame.convertToFormat(QImage::Format_Indexed8, colours, Qt::ThresholdDither);
        gif += QByteArray("\x21\xf9\x04\x04", 4) + little_endian(4) + QByteArray(2, '\0'); // shown for 40 ms
        gif += QByteArray("\x2c\0\0\0\0", 5) + size + '\0' + pack_pixels(pixels);
    }
    return gif + ';';
}
