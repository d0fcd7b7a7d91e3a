#pragma once

#include <QFontInfo>
#include <QFontMetrics>

// The font, made just small enough for the text to fit into the room, but never too small to be read.
inline QFont shrink_to_fit(QFont font, const QString &text, const QSize &room, int flags = 0)
{
    constexpr int smallest = 9; // pixels
    for (int size = QFontInfo(font).pixelSize() - 1; size >= smallest; --size) {
        const QSize needed = QFontMetrics(font).boundingRect({{}, room}, flags, text).size();
        if (needed.width() <= room.width() && needed.height() <= room.height())
            break;
        font.setPixelSize(size);
    }
    return font;
}
