#pragma once

#include <QGradient>

// So many colours at even steps along a gradient. Without stops it goes from black to white.
QVector<QRgb> sample_gradient(const QGradientStops &stops, int count);

// Stops for colours that follow each other at the given distance, from position 0 on.
QGradientStops spread_colors(const QVector<QColor> &colors, double distance);
