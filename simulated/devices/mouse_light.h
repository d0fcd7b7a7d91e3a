#pragma once

#include "simulated/own_effect.h"

#include <QByteArray>

// The light that a block mouse makes by itself, from the settings of the profile in use.

int count_mouse_leds(int type);
void put_factory_light(int type, QByteArray &settings);
QVector<own_led> read_own_light(int type, const QByteArray &settings);
