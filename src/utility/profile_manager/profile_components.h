#pragma once

#include "kit/component_table.h"

std::span<const component_row> profile_components(); // the manager, and the editor of a profile's picture
