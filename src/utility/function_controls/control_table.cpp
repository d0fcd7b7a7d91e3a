#include "utility/function_controls/control_table.h"

#include "utility/function_controls/control.h"
#include "utility/function_controls/control_box.h"

// Each in the file of its name.
ctrl_funcs_c *make_slider_control(const control_row &row); // value_control.cpp
ctrl_funcs_c *make_polling_rate_control(const control_row &row);

// clang-format off
static const control_row controls[] = {
    {component::sensitivity_control, control_type::sensitivity, "sen_ctrl_funcs_fm_c",
        749, 750, "sensitivity_options.png", 100, make_slider_control},
    {component::horizontal_tilt_control, control_type::horizontal_tilt, "h_tilt_fm_c",
        675, 676, "h_scroll_speed.png", 100, make_slider_control},
    {component::polling_rate_control, control_type::polling_rate, "polling_rate_ctrl_funcs_fm_c",
        710, 711, "Polling-Rate-Icon.png", 100, make_polling_rate_control, true},
};
// clang-format on

// The registry wants a function without arguments for each component: one for each row.
template <size_t... index> static void register_rows(comp_creator_i *registry, std::index_sequence<index...>)
{
    (registry->register_factory(
         []() -> interface_i * { return static_cast<ctrl_funcs_i *>(controls[index].make(controls[index])); },
         controls[index].id),
        ...);
}

void register_function_controls(comp_creator_i *registry)
{
    register_rows(registry, std::make_index_sequence<std::size(controls)>());
    registry->register_factory(
        []() -> interface_i * { return static_cast<ctrl_funcs_box_fm_i *>(new ctrl_funcs_box_fm_c); },
        component::control_box);
}

void unregister_function_controls(comp_creator_i *registry)
{
    for (const control_row &row : controls)
        registry->unregister_factory(row.id);
    registry->unregister_factory(component::control_box);
}
