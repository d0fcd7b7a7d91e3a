#include "contracts/preset_effects.h"
#include "foundation/product_types.h"
#include "simulated/devices/devices.h"
#include "simulated/devices/marqen_keyboard.h"
#include "simulated/devices/tavo_force_keyboard.h"

namespace
{
using row = table_keyboard_row;
using namespace preset_effect;

row kaldor(const char *name, int type, int function_keys_size, quint8 region = 1)
{
    return {.name = name,
        .type = type,
        .tables = {{6, 133}, {7, function_keys_size}, {10, 8}, {11, 65, 0, 20}, {9, 43, 0, 12},
            {13, 443, 0xB1}},
        .light = {.effect_at = 4,
            .speed_at = 5,
            .level_at = 7,
            .levels = 70,
            .effects = {9, 10, 6, 1, 8, 7, 17, 18, 11}},
        .holds_current = true,
        .typing_function = 0xFB,
        .region = region,
        .frames = {.size = 436, .has_own_interface = true}};
}

row white_kaldor()
{
    row white = kaldor("kaldor", product::kaldor, 95);
    white.tables.back().size = 156;
    white.light = {.effect_at = 4, .speed_at = 5, .level_at = 11, .levels = 10, .effects = {1, 7, 8, 17}};
    white.frames.size = 128;
    return white;
}

row vambo(const char *name, int type)
{
    return {.name = name,
        .type = type,
        .tables = {{6, 149, 0xA0}, {7, 95, 0xA1}, {8, 35, 0xA2, 10}, {10, 8, 0xA4}, {11, 65, 0xA5, 20},
            {9, 11, 0xA3, 2}, {13, 58, 0xB1}},
        .light = {.effect_at = 4, .speed_at = 5, .level_at = 11, .levels = 5}};
}

row vambo_orva()
{
    row orva = vambo("vambo_orva", product::vambo_orva);
    orva.light = {.effect_at = 4,
        .speed_at = 5,
        .level_at = 11,
        .levels = 24,
        .effects = {9, 10, 6, 1, 8, 7, 3, 4},
        .report = 13,
        .factory_at = 14,
        .factory = "00 00A1FFFF 00 00A1FFFF 00 00A1FFFF 00 00A1FFFF 00 00A1FFFF 00 00A1FFFF"};
    orva.frames.size = 24;
    return orva;
}

row fenk(const char *name, quint8 region)
{
    return {.name = name,
        .type = product::fenk_mk_fx,
        .tables = {{6, 125, 0xA0}, {7, 95, 0xA1}, {8, 35, 0xA2, 10}, {9, 23, 0xA3, 6}, {11, 294, 0xA5, 96},
            {13, 32, 0xB1}, {10, 8, 0xB2}, {0x17, 239, 0xB3}},
        .light = {.effect_at = 7,
            .speed_at = 9,
            .level_at = 3,
            .levels = 6,
            .report = 13,
            .factory_at = 13,
            .factory = "1E"},
        .presets = {.effects = {off, fully_lit, blinking, breathing, heartbeat, equalizer, ripple, wave,
                        heat_map, plain, fade},
            .custom_at = 10,
            .flow_at = 8},
        .typing_function = 0xFB,
        .region = region,
        .frames = {232},
        .is_fenk = true};
}

const row lidu_membrane = {.name = "lidu_membrane",
    .type = product::lidu_membrane,
    .tables = {{6, 149, 0xA0}, {7, 95, 0xA1}, {10, 13, 0xA4}, {11, 294, 0xA5, 96}, {13, 160, 0xB1}},
    .light = {.effect_at = 4,
        .speed_at = 5,
        .level_at = 11,
        .levels = 6,
        .report = 13,
        .factory_at = 5,
        .factory = "01"},
    .presets = {.effects = {off, fully_lit, blinking, breathing, heartbeat, plain, heat_map}, .slowest = 0},
    .typing_function = 0xFB,
    .frames = {161}};

row lidu_mechanical()
{
    row mechanical = lidu_membrane;
    mechanical.name = "lidu_mechanical";
    mechanical.type = product::lidu_mechanical;
    mechanical.presets.effects = {off, fully_lit, blinking, breathing, heartbeat, wave, heat_map, ripple};
    mechanical.presets.custom_at = 10;
    return mechanical;
}

const row tavo_plus = {.name = "tavo_plus",
    .type = product::tavo_plus,
    .tables = {{6, 149, 0xA0}, {7, 95, 0xA1}, {8, 35, 0xA2, 10}, {10, 8, 0xA4}, {11, 65, 0xA5, 20},
        {13, 18, 0xB1}},
    .light = {.effect_at = 4, .speed_at = 5, .level_at = 6, .levels = 6},
    .presets = {.effects = {off, fully_lit, blinking, breathing, heartbeat}},
    .typing_function = 0xFB};

// Effect 3 only hands the light to the suite.
const QVector<int> marqen_effects = {
    off, fully_lit, blinking, plain, heartbeat, breathing, plain, wave, heat_map};

const row tavo_plus_force = {.name = "tavo_plus_force",
    .type = product::tavo_plus_force,
    .tables = {{6, 149, 0x40}, {8, 95, 0x60}, {13, 35, 0xA0, 10}, {10, 8, 0x90}, {9, 65, 0xB0, 20},
        {16, 20, 0x70}, {0x1D, 23, 0xC1}, {0x19, 103, 0xC2}},
    .light = {.effect_at = 4,
        .speed_at = 5,
        .level_at = 15,
        .levels = 6,
        .report = 16,
        .factory_at = 6,
        .factory = "00A1FF"},
    .presets = {.effects = marqen_effects, .colors_at = 6},
    .typing_function = 0xFB,
    .frames = {5}};

const row marqen = {.name = "marqen",
    .type = product::marqen,
    .tables = {{6, 149, 0x40}, {8, 95, 0x60}, {13, 35, 0xA0, 10}, {10, 8, 0x90}, {9, 65, 0xB0, 20},
        {16, 36, 0x70}},
    .light = {.effect_at = 4,
        .speed_at = 5,
        .level_at = 31,
        .levels = 6,
        .report = 16,
        .factory_at = 6,
        .factory = "00A1FF 00A1FF 00A1FF 00A1FF 00A1FF"},
    .presets = {.effects = marqen_effects, .custom_at = 3, .colors_at = 6},
    .typing_function = 9,
    .frames = {17}};
} // namespace

std::vector<simulated_model> table_keyboards()
{
    std::vector<simulated_model> models = {make_marqen_model(marqen), make_tavo_force_model(tavo_plus_force)};
    for (const row &each : {fenk("fenk", 1), fenk("fenk_ansi", 0), lidu_membrane, lidu_mechanical(),
             tavo_plus, vambo("vambo", product::vambo), vambo_orva(), white_kaldor(),
             kaldor("kaldor_100_orva", product::kaldor_100_orva, 95),
             kaldor("kaldor_orva", product::kaldor_orva, 95),
             kaldor("kaldor_orva_ansi", product::kaldor_orva, 95, 0),
             kaldor("kaldor_tkl", product::kaldor_tkl, 143),
             kaldor("kaldor_tkl_without_layout", product::kaldor_tkl, 143, 30)})
        models.push_back(make_model(each));
    return models;
}
