#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "products/mice/mouse_keys.h"
#include "simulated/devices/block_mouse_reports.h"
#include "simulated/devices/devices.h"
#include "simulated/devices/mouse_light.h"
#include "simulated/devices/vask_air_mouse.h"

namespace
{
using namespace block_mouse_reports;

using row = block_mouse_row;

constexpr row vizor = {.name = "vizor",
    .type = product::vask_nuvo_vizor,
    .settings = {.size = 35,
        .sum_at = 33,
        .stages_on_at = 6,
        .stage_at = 17,
        .dpi_at = 7,
        .dpi_unit = 100,
        .dpi_offset = 1,
        .polling_rate_at = 18,
        .sensitivity_at = 4,
        .sensitivity_y_at = 5},
    .buttons = {.size = 59, .sum_at = 57},
    .extra = {.report = calibration_report, .size = 6}};

row emp()
{
    row emp = vizor;
    emp.name = "emp";
    emp.type = product::vask_emp;
    emp.settings.size = 41;
    emp.settings.sum_at = 39;
    emp.buttons = {.size = 71, .sum_at = 69};
    return emp;
}

row ostra(const char *name, int type)
{
    row ostra = vizor;
    ostra.name = name;
    ostra.type = type;
    ostra.buttons = {.size = 99};
    ostra.extra = {};
    ostra.has_gamepad = ostra.holds_current = true;
    return ostra;
}

row brel(const char *name, int type)
{
    row brel = vizor;
    brel.name = name;
    brel.type = type;
    brel.settings.size = 33;
    brel.settings.sum_at = 31;
    brel.settings.dpi_width = 2;
    brel.settings.dpi_unit = 1;
    brel.settings.dpi_offset = 0;
    brel.buttons = {.size = 123};
    brel.version_size = 6;
    brel.side_buttons_size = 30;
    return brel;
}

constexpr row pesk = {.name = "pesk",
    .type = product::pesk,
    .settings = {.size = 65,
        .sum_at = 50,
        .stages_on_at = 3,
        .stage_at = 9,
        .dpi_at = 4,
        .polling_rate_at = 10,
        .sensitivity_at = 2},
    .version_size = 7,
    .extra = {.report = 32, .size = 4},
    .profiles = 1};

row halm(const char *name, int type)
{
    return {.name = name,
        .type = type,
        .settings = {.size = 28,
            .sum_at = 26,
            .stages_on_at = 6,
            .stage_at = 12,
            .dpi_at = 7,
            .polling_rate_at = 13,
            .sensitivity_at = 4},
        .buttons = {.size = 75}};
}

row halm_orva(const char *name, int type)
{
    row orva = halm(name, type);
    orva.settings.size = 37;
    orva.settings.sum_at = 35;
    orva.leds = 2;
    orva.frame = {.report = 10, .size = 8, .step = 3, .from_behind = true};
    return orva;
}

constexpr row vask_orva = {.name = "vask_orva",
    .type = product::vask_orva,
    .settings =
        {.size = 105, .sum_at = 103, .stages_on_at = 4, .stage_at = 10, .dpi_at = 5, .polling_rate_at = 11},
    .buttons = {.size = 77, .sum_at = 75},
    .version_size = 9,
    .extra = {.report = calibration_report, .size = 6},
    .leds = 11};

row vask_orva_16k()
{
    row orva = vask_orva;
    orva.name = "vask_orva_16k";
    orva.type = product::vask_orva_16k;
    orva.settings = {.size = 126,
        .sum_at = 124,
        .stages_on_at = 4,
        .stage_at = 5,
        .dpi_at = 6,
        .dpi_width = 2,
        .polling_rate_at = 26};
    return orva;
}

row melo(const char *name, int type, int leds = 2)
{
    return {.name = name,
        .type = type,
        .settings = {.size = 63,
            .sum_at = 61,
            .stages_on_at = 5,
            .stage_at = 6,
            .dpi_at = 7,
            .dpi_y_at = 17,
            .dpi_width = 2,
            .polling_rate_at = 29,
            .sensitivity_at = 3,
            .sensitivity_y_at = 4,
            .even_sensitivity = 0,
            .automatic_at = 53},
        .buttons = {.size = 69, .sum_at = 67},
        .version_size = 9,
        .extra = {.report = debounce_report, .size = 13},
        .leds = leds,
        .frame = {.size = 11, .step = 3},
        .newer = true};
}

row with_small_sensor(row mouse)
{
    mouse.settings.dpi_unit = block_mouse::sensor_step;
    mouse.settings.dpi_offset = 1;
    return mouse;
}

row rt(const char *name, int type, int leds)
{
    row rt = melo(name, type, leds);
    rt.extra = {};
    rt.holds_current = true;
    return rt;
}

row nuvo_ultra(const char *name, int type)
{
    row ultra = melo(name, type, 1);
    ultra.settings.angle_snapping_at = 27;
    ultra.buttons = {.size = 77, .sum_at = 75};
    ultra.extra.size = 14;
    ultra.debounce_at = 2;
    return ultra;
}

row vask_pro()
{
    row pro = melo("vask_pro", product::vask_pro);
    pro.settings = {.size = 69,
        .sum_at = 67,
        .stages_on_at = 5,
        .stage_at = 6,
        .dpi_at = 7,
        .dpi_width = 2,
        .polling_rate_at = 29,
        .angle_snapping_at = 27};
    pro.debounce_at = 2;
    return pro;
}

row vask_xp()
{
    row xp = vask_pro();
    xp.name = "vask_xp";
    xp.type = product::vask_xp;
    xp.settings.size = 174;
    xp.settings.sum_at = 172;
    xp.buttons = {.size = 125, .sum_at = 123};
    xp.extra.size = 20;
    xp.leds = 20;
    xp.frame = {.size = 122, .step = 6};
    return xp;
}

constexpr row vask_air = {.name = "vask_air",
    .type = product::vask_air,
    .settings = {.size = 22, .sum_at = 20, .stage_at = 4, .dpi_at = 5, .dpi_width = 2, .polling_rate_at = 15},
    .buttons = {.size = 77, .sum_at = 75},
    .version_size = 9,
    .newer = true};

std::vector<row> all_rows()
{
    using namespace product;
    return {vizor, pesk, halm("halm_gray", halm_gray), halm("halm_white", halm_white),
        halm("halm_black", halm_black), ostra("ostra", product::ostra), ostra("ostra_stand", ostra_stand),
        emp(), brel("brel_black", brel_black), brel("brel_white", brel_white), vask_orva, vask_orva_16k(),
        halm_orva("halm_orva_black", halm_orva_black), halm_orva("halm_orva_gray", halm_orva_gray),
        halm_orva("halm_orva_white", halm_orva_white), with_small_sensor(melo("melo_100", melo_100)),
        melo("melo_120", melo_120), with_small_sensor(rt("rt100", rt100, 1)), rt("rt200", rt200, 2),
        nuvo_ultra("nuvo_ultra", vask_nuvo_ultra), nuvo_ultra("nuvo_ultra_cafe", vask_nuvo_ultra_icafe),
        vask_pro(), vask_xp(), vask_air};
}
} // namespace

std::vector<simulated_model> block_mice()
{
    constexpr auto feature = report_kind::feature;
    std::vector<simulated_model> models;
    for (const block_mouse_row &row : all_rows()) {
        simulated_collection control = {0x000B, 0,
            {{feature, request_report, 4}, {feature, settings_report, row.settings.size},
                {feature, version_report, row.version_size}, {feature, 14, 6}}};
        if (row.buttons.size)
            control.reports.insert(control.reports.end(),
                {{feature, profile_report, 4}, {feature, buttons_report, row.buttons.size},
                    {feature, macro_report, row.newer ? macro_size : macro_part_size}, {feature, 16, 16}});
        if (row.side_buttons_size)
            control.reports.push_back({feature, side_buttons_report, row.side_buttons_size});
        if (row.leds)
            control.reports.push_back({feature, row.frame.report, row.frame.size});
        if (row.extra.size)
            control.reports.push_back({feature, row.extra.report, row.extra.size});
        simulated_collection functions = {0x000A, 0, {{report_kind::input, 3, 8}}};
        const simulated_collection pointer = {1, 2, {{report_kind::input, 1, 8}}};
        std::vector<simulated_interface> interfaces = {{control, functions}, {pointer}};
        if (row.has_gamepad) {
            interfaces.push_back({{1, 6, {{report_kind::input, 1, 9}}}});
            interfaces.push_back({{1, 4, {{report_kind::input, 0, 9}}}});
        }
        if (row.newer) {
            control.reports.push_back({feature, 15, 6});
            control.reports.push_back({feature, 18, 64});
            control.usage_page = 0xFF01;
            functions.usage_page = 0xFF02;
            control.usage = functions.usage = 1;
            interfaces = {{pointer}, {{1, 6, {{report_kind::input, 1, 8}}}}, {functions}, {control}};
        }
        if (is_like(row.type, {product::vask_air}))
            interfaces = {{pointer}, {functions}, {control}};
        models.push_back({.name = row.name,
            .type = row.type,
            .interfaces = std::move(interfaces),
            .updating_interfaces = {{{1, 0, {{feature, 0, 65}}}}},
            .look = [row] { return mouse_look(mouse_key_layout(row.type), count_mouse_leds(row.type)); },
            .make = [row](const simulated_model &model) -> std::unique_ptr<simulated_device> {
                if (is_like(row.type, {product::vask_air}))
                    return std::make_unique<vask_air_mouse>(model, row);
                return std::make_unique<block_mouse>(model, row);
            }});
    }
    return models;
}
