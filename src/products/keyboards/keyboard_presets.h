#pragma once

#include "products/base/preset_light.h"

struct keyboard_model;
struct keyboard_records;

std::unique_ptr<preset_light> make_preset_light(const keyboard_model &model, keyboard_records &records);
