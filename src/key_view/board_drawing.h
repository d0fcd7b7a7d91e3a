#pragma once

#include "key_view/key_board.h"
#include "keys/key_layout.h"

// The pictures and keys of a device, as large as the room allows. Keys can be selected, unless they are
// fixed.
key_board draw_board(const key_layout &layout, const QSize &room, qreal pixel_ratio, const QFont &font);
