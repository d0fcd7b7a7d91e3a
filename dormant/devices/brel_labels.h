#pragma once

#include "contracts/common_data.h"
#include "products/mice/mouse_state.h"

// What a function of the Brel's buttons is called; empty for one without a name.
using timer_finder = std::function<const timer_data_t *(int id)>;
QString brel_button_label(const mouse_state &brel, int profile, int button, const timer_finder &find_timer);

// Of a colour that the user has kept; -1 for others.
int brel_color_index(const mouse_state &brel, quint8 red, quint8 green, quint8 blue);
