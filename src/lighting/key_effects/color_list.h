#pragma once

#include "contracts/lighting.h"

// The colours through which a key steps, one for each cycle of its effect. With fewer than two it steps
// through the default palette.
struct color_list {
    enum { standing = 0, through_palette = 1 }; // higher modes walk the list

    QVector<QColor> colors;
    int mode = standing;
    bool is_forward = false;
    int index = 0;

    QColor current() const; // invalid when the index lies outside
    QColor advance();

private:
    const QVector<QColor> &walked() const;
};

const QVector<QColor> &default_palette();
QVector<QColor> colors_of_bars(const custom_color_bar_t (&bars)[12], int count);
