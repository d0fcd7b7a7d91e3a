#pragma once

#include "lighting/spatial/color.h"
#include "lighting/spatial/layout_file.h"

#include <functional>

// The spatial picture has 48 by 27 cells. Only those under an LED are ever computed.
constexpr QRect picture_area(0, 0, 48, 27);
using picture = std::function<ColorF(QPoint cell)>;

// The cells under a device's LEDs. A device that is alone spreads over the picture, in the way of its family.
QVector<QPoint> place_leds(const device_layout &device, bool shares_desk);

// The bytes for a device: one LED more than it has numbers for. Those that lie nowhere are white.
QByteArray project(const picture &shown, const device_layout &device, const QVector<QPoint> &cells);
