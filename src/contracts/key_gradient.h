#pragma once

#include "contracts/lighting.h"

#include <QBrush>

// The stops of a key_gradient_t as Qt knows them. The stored count is not trusted.
QGradientStops get_stops(const key_gradient_t &gradient);
void set_stops(key_gradient_t &gradient, const QGradientStops &stops);

QGradientStops solid_stops(const QColor &color); // a single colour is stored as two equal stops
QGradientStops spread_evenly(const QVector<QColor> &colors);
QColor color_at(const QGradientStops &stops, double position); // black without stops
