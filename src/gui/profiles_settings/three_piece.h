#pragma once

#include <QPixmap>

// A picture of any width from left.png, middle.png and right.png of a folder: the middle is stretched.
QPixmap make_three_piece(const QString &folder, int width);
