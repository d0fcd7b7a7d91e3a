#pragma once

#include "foundation/interface.h"

interface_i *create_random_color_fade(); // a lighting effect, as those of lighting/painters/painters.h
