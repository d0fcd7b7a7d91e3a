#include "persistence/record.h"

#include <QtEndian>

#include <numeric>

color_image_t to_image(const QColor &color)
{
    if (!color.isValid())
        return {};
    const QRgba64 rgb = color.rgba64();
    return {.spec = QColor::Rgb,
        .alpha = rgb.alpha(),
        .red = rgb.red(),
        .green = rgb.green(),
        .blue = rgb.blue()};
}

QColor to_color(const color_image_t &image)
{
    if (image.spec != QColor::Rgb)
        return {};
    return QColor::fromRgba64(image.red, image.green, image.blue, image.alpha);
}

void store_block_sum(void *block, int sum_at)
{
    const auto bytes = static_cast<quint8 *>(block);
    qToLittleEndian(std::accumulate(bytes, bytes + sum_at, quint16(0)), bytes + sum_at);
}

QByteArray cut_text(const QString &text, int most_bytes)
{
    const QByteArray bytes = text.toUtf8();
    int end = qMin(bytes.size(), most_bytes);
    const auto is_inside_character = [&] { return end < bytes.size() && (bytes[end] & 0xC0) == 0x80; };
    while (end > 0 && is_inside_character())
        --end;
    return bytes.left(end);
}

QString read_text(const void *field, int size)
{
    const auto bytes = static_cast<const char *>(field);
    QString text = QString::fromUtf8(bytes, int(qstrnlen(bytes, size_t(size))));
    while (text.endsWith(QChar::ReplacementCharacter))
        text.chop(1);
    return text;
}

void write_text(void *field, int size, const QByteArray &text)
{
    memset(field, 0, size_t(size));
    memcpy(field, text.constData(), size_t(qMin(text.size(), size)));
}
