#pragma once

#include <QVector>

class QWidget;

struct tab_band {
    const QWidget *area;
    bool is_one_stop = false; // the arrow keys move in it
};

// The tabulator key goes through the window band by band, whichever was made first. What is in none comes
// last.
void focus_next_stop(const QWidget &window, const QVector<tab_band> &bands, bool forward);
