#pragma once

#include <QByteArray>

// VEKDevices.json: where the LEDs of every lit product lie on the desk. The product registry must be loaded.
QByteArray make_layout_file();
