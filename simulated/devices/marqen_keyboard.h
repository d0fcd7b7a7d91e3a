#pragma once

#include "simulated/devices/table_keyboard.h"

simulated_model make_marqen_model(const table_keyboard_row &row);
