#pragma once

#include <QImage>
#include <QVector>

// An animation that plays once, 25 pictures a second, in greys and the accent's shades.
QByteArray encode_gif(const QVector<QImage> &frames);
