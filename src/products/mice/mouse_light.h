#pragma once

#include "products/base/product_light.h"

struct mouse_model;
struct mouse_records;

// Null for a mouse without light.
std::unique_ptr<product_light> make_mouse_light(const mouse_model &model, mouse_records &records);

// For any small device: a capital for each LED where it lies in the outline, row after row, "/" between rows.
key_layout lay_out_leds(const QByteArray &grid, const QPolygonF &outline);
