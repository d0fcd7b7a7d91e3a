#include "products/mice/radio_model.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "platform/processes.h"

namespace
{
constexpr dpi_layout dpi_in_units_of(int unit)
{
    return {.enabled_at = 5,
        .current_at = 6,
        .automatic_at = radio_extra::automatic_dpi,
        .at = 7,
        .width = 2,
        .unit = unit,
        .highest = 19000,
        .lowest = 50,
        .step = 50};
}

constexpr button_layout buttons(int count)
{
    return {.count = count, .size = 4, .function_at = 3, .macro = 7};
}

constexpr radio_model models[] = {
    {
        .mouse = product::zinth_pro_air,
        .receiver = product::zinth_pro_air_dongle,
        .log_name = "Zinth Ror Avo",
        .library_log_name = "Zinth Ror Avo",
        .default_profile = "Zinth_Pro_Air_default_profile.dat",
        .battery_table = "zinth.ini",
        .battery_picture = "://image/battery/Zinth_Pro_Air_Notification.png",
        .settings = {.report = 6, .size = 63, .sum_at = 61},
        .buttons = {.report = 7, .size = 69},
        .debounce = {.report = 17, .size = 13},
        .button = buttons(16),
        .dpi = dpi_in_units_of(50),
        .leds = 4,
        .led_places = "CaD/aBa/aaa/aAa/aaa",
        .light_type = product::zinth_pro_air,
        .frame_gap = 50,
        .own_effects = 0x8041F,
        .is_told_lift_off = true,
    },
    {
        .mouse = product::vask_xp_air,
        .receiver = product::vask_xp_air_dongle,
        .log_name = "Vask Xp Air",
        .library_log_name = "Vask XP Air",
        .default_profile = "Vask_XP_Air_default_profile.dat",
        .battery_table = "vask_xp_air.ini",
        .battery_picture = "://image/battery/Vask_Xp_Air_Notification.png",
        .settings = {.report = 6, .size = 78, .sum_at = 76},
        .buttons = {.report = 7, .size = 125},
        .debounce = {.report = 17, .size = 19},
        .button = buttons(30),
        .dpi = dpi_in_units_of(1),
        .leds = 7, // the first and the last are not fitted
        .led_places = "aBa/aaa/CaD/EaF/aaa",
        .light_type = product::vask_xp,
        .frame_gap = 40,
        .own_effects = 0x8043F,
        .is_kept_on_computer = true,
        .has_dock = true,
    },
};
} // namespace

const radio_model *find_radio_model(int product_type)
{
    for (const radio_model &model : models)
        if (model.mouse == product_type || model.receiver == product_type)
            return &model;
    return nullptr;
}

QString radio_library_path(int product_type)
{
    return native_file_name(global_func_c::get_product_data_path(product_type) + "nordic_x86.dll");
}
