#pragma once

#include "key_view/key_board.h"

// What a view mode means.
struct view_rules {
    enum selecting : quint8 { single, by_the_page, several, whole };

    selecting selection;
    bool is_layered; // legends and colour layers take the colours of the LEDs
};

void paint_key(
    QPainter &painter, const kb_layout_key_c &key, const board_pictures &pictures, view_rules rules);
