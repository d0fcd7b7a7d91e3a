#pragma once

#include "kit/component_table.h"

// The effect pages, the preset controls and the colour pickers.
std::span<const component_row> lighting_components();
