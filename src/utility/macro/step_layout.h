#pragma once

#include <QRect>
#include <QVector>

// Where the steps of a macro lie in the recorder's two views.

struct step_shape {
    int width;
    bool is_delay;
};

constexpr int step_height = 38;
constexpr QPoint first_step_place(6, 7);

// Keys stand below each other; a delay stands to the right of its two keys, on the line between them.
QVector<QRect> lay_out_list(const QVector<step_shape> &steps);

// All steps follow each other like the words of a text.
QVector<QRect> lay_out_tiles(const QVector<step_shape> &steps, int room);
