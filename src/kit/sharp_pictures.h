#pragma once

#include <QPainter>

// On a scaled desktop each picture of the suite comes with just as many pixels as the screen has in its
// place. Qt by itself leaves out or repeats some of them: that makes icons and logos ragged.
void use_sharp_pictures();

// Of a picture that may have more pixels than its size says.
inline QSize get_shown_size(const QPixmap &picture)
{
    return picture.size() / picture.devicePixelRatio();
}

// For large pictures, which have no finer pixels: soft on a scaled desktop, but not ragged.
QPixmap scale_to_width(const QPixmap &picture, int width);

// A frame of a rectangle's outermost line, or of one further inside. All its sides have the same thickness,
// whatever the scale.
void draw_frame(QPainter &painter, const QRect &area, const QColor &color, int inset = 0);

inline void draw_around(QPainter &painter, const QPoint &middle, const QPixmap &picture)
{
    painter.drawPixmap(middle - QRect({}, get_shown_size(picture)).center(), picture);
}
