#pragma once

#include "kit/component_table.h"

std::span<const component_row> macro_components();
