#pragma once

#include <QPainter>

class QStyle;

// On a scaled desktop each picture of the suite comes with just as many pixels as the screen has in its
// place. Qt by itself leaves out or repeats some of them: that makes icons and logos ragged.
void use_sharp_pictures();

// Its size in the window: a picture may have more pixels. Only what reads or makes pixels asks for those.
inline QSize get_shown_size(const QPaintDevice &picture)
{
    return QSize(picture.width(), picture.height()) / picture.devicePixelRatioF();
}

QStyle *make_sharp_style(); // for widgets that are smaller than their picture

// For large pictures, which have no finer pixels: soft on a scaled desktop, but not ragged.
QPixmap scale_to_width(const QPixmap &picture, int width);

// A frame of a rectangle's outermost line, or of one further inside. All its sides have the same thickness,
// whatever the scale.
void draw_frame(QPainter &painter, const QRect &area, const QColor &color, int inset = 0);

inline void draw_around(QPainter &painter, const QPoint &middle, const QPixmap &picture)
{
    painter.drawPixmap(middle - QRect({}, get_shown_size(picture)).center(), picture);
}
