#include "products/mice/mouse_model.h"

#include "foundation/log.h"
#include "foundation/product_types.h"

#include <algorithm>

namespace
{
using enum page_effect::id;

constexpr report_block settings_block(int size, int sum_at)
{
    return {.report = 6,
        .size = size,
        .sum_at = sum_at,
        .selector = 0x80,
        .profile_at = 2,
        .is_profile_carried = true};
}

constexpr report_block buttons_block(int size, int sum_at)
{
    return {.report = 7,
        .size = size,
        .sum_at = sum_at,
        .selector = 0x90,
        .profile_at = 2,
        .is_profile_carried = true};
}

constexpr report_block extra_block = {.report = 15, .size = 6};

constexpr mouse_model halm(int type)
{
    return {
        .type = type,
        .log_name = "Halm",
        .settings = settings_block(28, 26),
        .buttons = buttons_block(75, 0),
        .button = {.count = 24},
        .sensitivity = {.x = 4},
        .polling_rate_at = 13,
        .dpi = {.enabled_at = 6, .current_at = 12, .at = 7, .unit = 50, .highest = 5000},
        .reports_keys_too = true,
    };
}

// The mouse has a single record of each kind: it holds the profile in use, and the others wait here.
constexpr mouse_model ostra(int type)
{
    using enum mouse_item;
    return {
        .type = type,
        .settings = {.report = 6, .size = 35, .sum_at = 33},
        .buttons = {.report = 7, .size = 99},
        .button = {.count = 32},
        .sensitivity = {.x = 4, .y = 5},
        .polling_rate_at = 18,
        .dpi = {.enabled_at = 6, .current_at = 17, .at = 7, .unit = 100, .offset = 1, .highest = 8200},
        .items = {buttons, settings, custom_colors, macros, custom_scroll},
        .is_kept_on_computer = true,
    };
}

constexpr mouse_model brel(int type)
{
    using enum mouse_item;
    return {
        .type = type,
        .settings = settings_block(33, 31),
        .buttons = buttons_block(123, 0),
        .extra = extra_block, // calibration and lift-off distance
        .side_buttons = {.report = 10, .size = 30, .selector = 0xA0, .profile_at = 2},
        .button = {.count = 40},
        .sensitivity = {.x = 4, .y = 5},
        .polling_rate_at = 18,
        .lift_off_at = 2,
        .dpi = {.enabled_at = 6, .current_at = 17, .at = 7, .width = 2, .unit = 1, .highest = 8200},
        .items = {extra, buttons, settings, side_button_library, side_buttons, custom_colors, macros},
        .writing = {buttons, side_buttons, settings, macros}, // the calibration has commands of its own
        .reports_keys_too = true,
    };
}

constexpr mouse_model halm_orva(int type)
{
    using enum mouse_item;
    return {
        .type = type,
        .settings = settings_block(37, 35),
        .buttons = buttons_block(75, 0),
        .color_size = 35,
        .button = {.count = 24},
        .sensitivity = {.x = 4},
        .polling_rate_at = 13,
        .dpi = {.enabled_at = 6, .current_at = 12, .at = 7, .unit = 50, .highest = 5000},
        .light = {.leds = "AB",
            .type = product::halm_orva_gray,
            .mode_at = 16,
            .own_modes = effect_bits({fully_lit, blinking, breathing}),
            .old_engine_mode = 4,
            .speed_at = 17,
            .has_speed_steps = true,
            .colors_at = 18,
            .color_step = 4,
            .brightness_at = 9,
            .state_at = 8,
            .record_size = 10,
            .own_brightness_at = 15,
            .frame_report = 10,
            .frame_size = 8,
            .from_behind = true},
        .items = {buttons, settings, custom_colors, macros, lights},
        .presets = {{14, 51}},
    };
}

// The Melo and RT mice have one kind of controller. The larger ones count DPI in steps of 50, the sensor of
// the smaller ones has codes of its own.
constexpr mouse_model melo(int type, const char *codes)
{
    using enum mouse_item;
    mouse_model model = {
        .type = type,
        .rules = {.select_size = 4, .status_size = 4, .status_tries = 100},
        .settings = settings_block(63, 61),
        .buttons = buttons_block(69, 67),
        .extra = extra_block,
        .debounce = {.report = 17, .size = 13, .sum_at = 11},
        .color_size = 35,
        .button = {.count = 16, .size = 4, .function_at = 3, .macro = 7, .macros = macro_kind::units},
        .sensitivity = {.x = 3, .y = 4, .even = 0},
        .polling_rate_at = 29,
        .dpi = {.enabled_at = 5,
            .current_at = 6,
            .automatic_at = 53,
            .at = 7,
            .y_at = 17,
            .width = 2,
            .unit = 50,
            .highest = 16000,
            .lowest = 50,
            .if_unknown = 800},
        .light = {.leds = "AB",
            .mode_at = 30,
            .own_modes = simple_effects | effect_bits({color_wave}),
            .speed_at = 31,
            .colors_at = 37,
            .brightness_at = 32,
            .state_at = 51,
            .is_strict = true,
            .frame_report = 13,
            .frame_size = 11},
        .items = {buttons, settings, custom_colors, macros, debounce, extra},
        .reading = {settings, buttons, macros, debounce, extra},
        .writing = {buttons, settings, debounce, macros, extra},
        .presets = {{36, 0xFF}, {37, 0xFF}, {41, 0xFF}, {42, 0xFF}, {46, 0xFF}, {47, 0xFF}},
    };
    if (codes) {
        model.dpi.codes = codes;
        model.dpi.unit = 100;
        model.dpi.lowest = 200;
        model.dpi.highest = 8500;
        model.reading = {settings, buttons, macros, debounce}; // the extra record is for the programs alone
        model.writing = {buttons, settings, debounce, macros};
    }
    return model;
}

constexpr mouse_model rt(int type, const char *codes)
{
    mouse_model model = melo(type, codes);
    model.settings.is_profile_carried = model.buttons.is_profile_carried = false;
    model.debounce = {};
    if (codes)
        model.extra = {};
    model.button.macros = macro_kind::mcu_units;
    model.light.leds = codes ? "A" : "AB";
    model.light.type = codes ? product::melo_100 : product::melo_120;
    model.is_kept_on_computer = true;
    return model;
}

// A Melo with one LED and a ninth button.
constexpr mouse_model nuvo_ultra(int type)
{
    mouse_model model = melo(type, nullptr);
    model.buttons = buttons_block(77, 75);
    model.debounce = {.report = 17, .size = 14, .sum_at = 12};
    model.log_class = "vask_nuvo_ultra_light_base_device_c";
    model.button.count = 18;
    model.angle_snapping_at = 27;
    model.debounce_at = 2;
    model.light.leds = "A";
    model.light.type = product::halm_orva_gray;
    model.light.frame_gap = 50;
    return model;
}

constexpr mouse_model nuvo_ultra_for_cafes(int type)
{
    mouse_model model = nuvo_ultra(type);
    model.dpi.lowest = model.dpi.step = 100;
    return model;
}

// A Melo with the controller of the RT mice, and one DPI value for both directions.
constexpr mouse_model vask_pro()
{
    using enum mouse_item;
    mouse_model model = melo(product::vask_pro, nullptr);
    model.settings = settings_block(69, 67);
    model.log_class = "vask_pro_base_c";
    model.version = {.report = 9, .size = 9};
    model.is_noted_on_computer = true;
    model.button.macros = macro_kind::mcu_units;
    model.sensitivity = {};
    model.angle_snapping_at = 27;
    model.debounce_at = 2;
    model.dpi.y_at = model.dpi.automatic_at = dpi_layout::nowhere;
    model.light.own_modes |= effect_bits({off});
    model.light.state_at = 58;
    model.light.is_strict = false;
    model.items = {buttons, settings, custom_colors, macros, extra, debounce, version};
    model.reading = {settings, buttons, macros, debounce, version, extra};
    model.writing = {buttons, settings, macros, extra, debounce};
    return model;
}

// A Vask Pro with fifteen buttons and twenty LEDs: four stripes on each side, the wheel and the logo.
constexpr mouse_model vask_xp()
{
    using enum mouse_item;
    mouse_model model = vask_pro();
    model.type = product::vask_xp;
    model.log_class = "vask_xp_base_c";
    model.settings = settings_block(174, 172);
    model.buttons = buttons_block(125, 123);
    model.debounce = {.report = 17, .size = 20, .sum_at = 18};
    model.version = {};
    model.button.count = 30;
    model.button.macro_pause = 400;
    model.dpi.highest = 19000;
    model.light.leds = "ACEGISJKMOQ/BDFHiTjLNPR";
    model.light.places = ".ISJ./AB.RQ/CD.PO/EF.NM/GH.LK/..T..";
    model.light.own_modes |= effect_bits({zelvin});
    model.light.color_step = model.light.frame_step = 6;
    model.light.state_at = 163;
    model.light.frame_size = 122;
    model.light.frame_filler = 0xFF;
    model.items = {buttons, settings, custom_colors, macros, extra, debounce};
    for (int index = 0; auto &preset : model.presets) {
        preset.at = 36 + index / 2 * 6 + index % 2;
        ++index;
    }
    return model;
}

// No light, and no DPI stage can be switched off.
constexpr mouse_model vask_air()
{
    using enum mouse_item;
    return {
        .type = product::vask_air,
        .log_class = "vask_air_base_c",
        .rules = vask_pro().rules,
        .settings = settings_block(22, 20),
        .buttons = buttons_block(77, 75),
        .button = {.count = 18, .size = 4, .function_at = 3, .macro = 7, .macros = macro_kind::mcu_units},
        .polling_rate_at = 15,
        .dpi = {.current_at = 4, .at = 5, .width = 2, .unit = 50, .highest = 19000},
        .items = {buttons, settings, macros},
        .has_battery = true,
        .is_noted_on_computer = true,
    };
}

// Eleven LEDs.
constexpr mouse_model vask_orva(int type)
{
    using enum mouse_item;
    return {
        .type = type,
        .settings = settings_block(105, 103),
        .buttons = buttons_block(77, 75),
        .extra = extra_block,
        .button = {.count = 24},
        .polling_rate_at = 11,
        .dpi = {.enabled_at = 4, .current_at = 10, .at = 5, .unit = 50, .highest = 12000},
        .light = {.leds = "bbAff/bBfFf/JCgGK/dDhHh/eEiIi",
            .type = product::vask_orva,
            .mode_at = 18,
            .own_modes = effect_bits({fully_lit}),
            .streams_all_modes = true,
            .speed_at = 19,
            .colors_at = 46,
            .brightness_at = 20,
            .state_at = 101,
            .frame_report = 13,
            .frame_size = 46,
            .frame_step = 4},
        .items = {buttons, settings, extra, macros, sub_settings},
    };
}

constexpr mouse_model vask_orva_16k(int type)
{
    mouse_model model = vask_orva(type);
    model.settings = settings_block(126, 124);
    model.polling_rate_at = 26;
    model.dpi = {.enabled_at = 4, .current_at = 5, .at = 6, .width = 2, .unit = 50, .highest = 16000};
    model.light.mode_at = 33;
    model.light.speed_at = 34;
    model.light.colors_at = 61;
    model.light.brightness_at = 35;
    model.light.state_at = 116;
    return model;
}

// These mice tell their settings in commands instead of blocks: the record is the suite's own.
constexpr mouse_model nuvo_se(int type)
{
    return {
        .type = type,
        .settings = {.size = 24},
        .dpi =
            {.current_at = 17, .at = 1, .width = 2, .unit = 1, .highest = 5000, .lowest = 200, .step = 100},
        .items = {mouse_item::settings},
        .one_profile = true,
        .is_synced = false,
    };
}

constexpr mouse_model models[] = {
    {
        .type = product::vask_nuvo_vizor,
        .settings = settings_block(35, 33),
        .buttons = buttons_block(59, 57),
        .extra = extra_block,
        .button = {.count = 18},
        .sensitivity = {.x = 4, .y = 5},
        .polling_rate_at = 18,
        .dpi = {.enabled_at = 6, .current_at = 17, .at = 7, .unit = 100, .offset = 1, .highest = 12000},
    },
    {
        .type = product::vask_emp,
        .settings = settings_block(41, 39),
        .buttons = buttons_block(71, 69),
        .extra = extra_block,
        .button = {.count = 22},
        .sensitivity = {.x = 4, .y = 5},
        .polling_rate_at = 18,
        .profile_color_at = 35,
        .dpi = {.enabled_at = 6, .current_at = 17, .at = 7, .unit = 100, .offset = 1, .highest = 8200},
        .knows_flip_shift = true,
    },
    halm(product::halm_gray),
    halm(product::halm_white),
    halm(product::halm_black),
    {
        .type = product::pesk,
        .settings = {.report = 6, .size = 65, .sum_at = 50},
        .extra = {.report = 32, .size = 4},
        .sensitivity = {.x = 2},
        .polling_rate_at = 10,
        .dpi = {.enabled_at = 3, .current_at = 9, .at = 4, .unit = 50, .highest = 4000},
        .items = {mouse_item::settings, mouse_item::extra},
        .one_profile = true,
        .is_told_profile = false,
        .is_synced = false,
    },
    ostra(product::ostra),
    ostra(product::ostra_stand),
    brel(product::brel_black),
    brel(product::brel_white),
    halm_orva(product::halm_orva_black),
    halm_orva(product::halm_orva_gray),
    halm_orva(product::halm_orva_white),
    melo(product::melo_100, "melo/melo_dpi.ini"),
    melo(product::melo_120, nullptr),
    rt(product::rt100, "zinth/Zinth_Core_dpi.ini"),
    rt(product::rt200, nullptr),
    nuvo_ultra(product::vask_nuvo_ultra),
    nuvo_ultra_for_cafes(product::vask_nuvo_ultra_icafe),
    vask_pro(),
    vask_xp(),
    vask_air(),
    vask_orva(product::vask_orva),
    vask_orva_16k(product::vask_orva_16k),
    nuvo_se(product::vask_nuvo_se),
    nuvo_se(product::vask_nuvo_sel),
};
} // namespace

void mouse_model::log_step(const QString &text) const
{
    if (log_class)
        write_log(text.arg(log_class));
}

const mouse_model *find_mouse_model(int product_type)
{
    const auto found = std::find_if(std::begin(models), std::end(models),
        [product_type](const mouse_model &model) { return model.type == product_type; });
    return found == std::end(models) ? nullptr : found;
}
