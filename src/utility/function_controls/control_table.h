#pragma once

#include "contracts/function_controls.h"
#include "kit/component_table.h"

class ctrl_funcs_c;

// What a control shows around its panel, and how it is made.
struct control_row {
    component::id id;
    control_type::code type;
    const char *panel; // object name
    int title; // text numbers
    int info;
    const char *icon; // below :/graphics/controls/functions/
    int height; // of the box; it grows when a language needs more
    ctrl_funcs_c *(*make)(const control_row &row);
    bool star_needs_page = false; // the favourite star only shows when the product has a settings page
    bool sizes_host = false; // the widget that holds the box gets its height
};

// The controls, each with a factory, their box, and the dialogs and helpers of product pages.
std::span<const component_row> function_control_components();
