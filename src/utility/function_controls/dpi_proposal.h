#pragma once

#include "utility/function_controls/dpi_row.h"

#include <QPoint>

// One target of a calibration, and what the user made of it.
struct aimed_click {
    QPoint target;
    QPoint click;
    QVector<QPoint> path; // of the pointer: some points from where it set out to the click
};

// The DPI value with which the same movements of the hand would have ended on the targets.
int propose_dpi(const QVector<aimed_click> &clicks, int current, const dpi_range &range);

int get_accuracy(const QVector<aimed_click> &clicks); // pixels from target to click, on average
int get_precision(const QVector<aimed_click> &clicks); // how far the clicks scatter around their middle
