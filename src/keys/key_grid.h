#pragma once

#include "keys/key_layout.h"

#include <QMap>
#include <QPoint>

// The grid in which lighting effects see a keyboard with an upper row of function keys: a cell for each key.
// Read row by row, the keys come in the order of their ids. Column 0 is that of the macro keys; without a
// number pad twenty columns are enough.

constexpr QSize key_grid_size{24, 6};
using key_cells = QMap<int, QPoint>; // by id

const key_cells &all_key_cells(); // of a keyboard that has every key
key_cells cells_of(const key_layout &layout);
