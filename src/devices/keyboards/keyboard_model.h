#pragma once

#include "devices/base/report_block.h"

#include <vector>

// A kind of records that a keyboard keeps, one for each profile: a function and two parameters for each key.
struct key_table {
    enum owner : quint8 { every_product, those_with_m_keys, those_with_t_keys };

    report_block block;
    int macro_keys = 0; // how many of its keys can play a macro
    int first_at = 3; // where the first of them stands
    owner owner = every_product;
};

// The tables of the older keyboards. Each family selects them by numbers of its own.
namespace key_tables
{
constexpr key_table f_keys(quint8 selector)
{
    return {.block = {.report = 7, .size = 95, .sum_at = 93, .selector = selector, .profile_at = 2}};
}

constexpr key_table m_keys(quint8 selector)
{
    return {.block = {.report = 8, .size = 35, .sum_at = 33, .selector = selector, .profile_at = 2},
        .macro_keys = 10,
        .owner = key_table::those_with_m_keys};
}

constexpr key_table t_keys(quint8 selector)
{
    return {.block = {.report = 9, .size = 23, .sum_at = 21, .selector = selector, .profile_at = 2},
        .macro_keys = 6,
        .owner = key_table::those_with_t_keys};
}

constexpr key_table caps_lock_keys(quint8 selector)
{
    return {.block = {.report = 10, .size = 8, .sum_at = 6, .selector = selector, .profile_at = 2}};
}

constexpr key_table flip_shift_keys(quint8 selector)
{
    return {.block = {.report = 11, .size = 294, .sum_at = 292, .selector = selector, .profile_at = 3},
        .macro_keys = 96,
        .first_at = 4};
}
} // namespace key_tables

struct keyboard_model {
    int type = 0; // see product_types.h
    std::vector<key_table> tables; // in the order of the exchange with the configuration program
    bool halves_macros = false; // sends each in two reports
};
