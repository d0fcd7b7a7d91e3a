#pragma once

#include "kit/component_table.h"

// The two controls for the page of keys, and their dialogs.
std::span<const component_row> key_assignment_components();
