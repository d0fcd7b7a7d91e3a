#pragma once

#include "contracts/profile_records.h"

// A look into the settings file of a product, which need not be connected. False, and the value as it was,
// when the file does not have it.
bool probe_favorites(int product_type, QVector<favorite_t> &favorites);
bool probe_mouse_common_data(int product_type, QVector<mouse_common_data_ex_t> &data);
bool probe_keyboard_common_data(int product_type, QVector<kb_common_data_t> &data);
bool probe_current_profile(int product_type, profile_setting_t &profile);

int count_named_profiles(int product_type);
