#pragma once

#include "products/base/product_state.h"

// How a profile shone before it took part in ORVA. That is what it returns to when ORVA is switched off, also
// after the window was closed in between.
void keep_own_effect(const product_state &product, int effect);
int get_own_effect(const product_state &product, const QVector<int> &offered);
