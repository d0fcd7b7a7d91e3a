#pragma once

#include "products/mice/mouse_records.h"

// How a button plays its macro. The user's pages tell "so many times" from "until released"; the newest
// controllers have one way for both, and a count of 0 means the latter. Other mice need no conversion.
void convert_macro_modes_for_mouse(const mouse_model &model, mouse_records &records, int profile);
void convert_macro_modes_for_page(const mouse_model &model, mouse_records &records, int profile);
