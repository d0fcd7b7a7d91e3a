#pragma once

#include <QVector>

// While their firmware is written, these headsets show up under the ids of their audio chip, and only the
// chip knows which of them it is.
QVector<int> chip_headsets(); // product types
bool is_chip_headset(int product_type);

// The one of them, with its siblings, that has a mode for game consoles. It has another id then.
bool is_tobu_orva(int product_type);
