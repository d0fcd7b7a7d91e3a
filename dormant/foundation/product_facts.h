#pragma once

#include <QString>

// What the product list and the folders hold beyond global_func_c.

int get_flip_zone_key_count(int product_type); // keys that can have a second function
int get_extend_key_count(int product_type);

QString get_alien_fx_path(int product_type);
QString get_default_dat_path(); // what a new keyboard holds

int get_test_value(int index); // 0 to 9: numbers that a developer writes into "test_value.ini"
