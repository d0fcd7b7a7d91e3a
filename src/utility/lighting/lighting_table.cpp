#include "utility/lighting/lighting_table.h"

#include "utility/lighting/color_picker.h"
#include "utility/lighting/effect_page.h"
#include "utility/lighting/gradient_picker.h"
#include "utility/lighting/preset_control.h"
#include "utility/lighting/profile_color_dialog.h"

static constexpr component_row rows[] = {
    {component::preset_effect_control, make_preset_buttons_control},
    {component::preset_effect_control_ex, make_preset_settings_control},
    {component::mouse_effect_setting, make_component<effect_page, &mouse_page_style>},
    {component::keyboard_effect_setting, make_component<effect_page, &keyboard_page_style>},
    {component::color_picker_button, make_component<color_picker, true>},
    {component::color_picker_button_ex2, make_component<color_picker, false>},
    {component::color_picker_button_ex, make_component<gradient_picker>},
    {component::profile_color_indicator, make_component<profile_color_dialog>},
};

std::span<const component_row> lighting_components()
{
    return rows;
}
