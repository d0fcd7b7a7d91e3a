#pragma once

#include <QPainter>

// Small line drawings, written on a field of 24 x 24 (see glyphs.txt).
struct glyph_style {
    QColor line;
    QColor highlight; // for the parts between "!"
    qreal width = 1.5; // in pixels, whatever the size of the drawing
};

void paint_glyph(QPainter &p, const QString &drawing, const QRectF &area, const glyph_style &style);
