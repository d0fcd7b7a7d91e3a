#include "foundation/product_types.h"
#include "products/mice/mouse_keys.h"
#include "simulated/devices/block_mouse_reports.h"
#include "simulated/devices/devices.h"
#include "simulated/devices/mouse_light.h"
#include "simulated/devices/vask_air_mouse.h"

namespace
{
using namespace block_mouse_reports;

constexpr decltype(block_mouse_row::settings) halm_orva = {37, 35, 6, 12, 7, 1};
constexpr decltype(block_mouse_row::settings) melo = {63, 61, 5, 6, 7, 2, 1, 17};

// Settings: size, sum, stages, stage, first DPI and its bytes. Buttons: size, sum. Version. Extra record.
const block_mouse_row rows[] = {
    {"vizor", product::vask_nuvo_vizor, {35, 33, 6, 17, 7, 1}, {59, 57}, 8, {15, 6}},
    {"pesk", product::pesk, {65, 50, 3, 9, 4, 1}, {}, 7, {32, 4}, 0, 0, 1},
    {"halm_gray", product::halm_gray, {28, 26, 6, 12, 7, 1}, {75, 0}, 8, {}},
    {"halm_white", product::halm_white, {28, 26, 6, 12, 7, 1}, {75, 0}, 8, {}},
    {"halm_black", product::halm_black, {28, 26, 6, 12, 7, 1}, {75, 0}, 8, {}},
    {"ostra", product::ostra, {35, 33, 6, 17, 7, 1}, {99, 0}, 8, {}, 0, 0, 5, true, {}, false, true},
    {"ostra_stand", product::ostra_stand, {35, 33, 6, 17, 7, 1}, {99, 0}, 8, {}, 0, 0, 5, true, {}, false,
        true},
    {"emp", product::vask_emp, {41, 39, 6, 17, 7, 1}, {71, 69}, 8, {15, 6}},
    {"brel_black", product::brel_black, {33, 31, 6, 17, 7, 2, 50}, {123, 0}, 6, {15, 6}, 30},
    {"brel_white", product::brel_white, {33, 31, 6, 17, 7, 2, 50}, {123, 0}, 6, {15, 6}, 30},
    {"vask_orva", product::vask_orva, {105, 103, 4, 10, 5, 1}, {77, 75}, 9, {15, 6}, 0, 11},
    {"vask_orva_16k", product::vask_orva_16k, {126, 124, 4, 5, 6, 2}, {77, 75}, 9, {15, 6}, 0, 11},
    {"halm_orva_black", product::halm_orva_black, halm_orva, {75, 0}, 8, {}, 0, 2, 5, false,
        {10, 8, 3, true}},
    {"halm_orva_gray", product::halm_orva_gray, halm_orva, {75, 0}, 8, {}, 0, 2, 5, false, {10, 8, 3, true}},
    {"halm_orva_white", product::halm_orva_white, halm_orva, {75, 0}, 8, {}, 0, 2, 5, false,
        {10, 8, 3, true}},
    {"melo_100", product::melo_100, melo, {69, 67}, 9, {17, 13}, 0, 2, 5, false, {13, 11, 3}, true},
    {"melo_120", product::melo_120, melo, {69, 67}, 9, {17, 13}, 0, 2, 5, false, {13, 11, 3}, true},
    {"rt100", product::rt100, melo, {69, 67}, 9, {}, 0, 1, 5, false, {13, 11, 3}, true, true},
    {"rt200", product::rt200, melo, {69, 67}, 9, {}, 0, 2, 5, false, {13, 11, 3}, true, true},
    {"nuvo_ultra", product::vask_nuvo_ultra, melo, {77, 75}, 9, {17, 14}, 0, 1, 5, false, {13, 11, 3}, true},
    {"nuvo_ultra_cafe", product::vask_nuvo_ultra_icafe, {63, 61, 5, 6, 7, 2, 2, 17}, {77, 75}, 9, {17, 14}, 0,
        1, 5, false, {13, 11, 3}, true},
    {"vask_pro", product::vask_pro, {69, 67, 5, 6, 7, 2}, {69, 67}, 9, {17, 13}, 0, 2, 5, false, {13, 11, 3},
        true},
    {"vask_xp", product::vask_xp, {174, 172, 5, 6, 7, 2}, {125, 123}, 9, {17, 20}, 0, 20, 5, false,
        {13, 122, 6}, true},
    {"vask_air", product::vask_air, {22, 20, 0, 4, 5, 2}, {77, 75}, 9, {}, 0, 0, 5, false, {}, true},
};
} // namespace

std::vector<simulated_model> block_mice()
{
    constexpr auto feature = report_kind::feature;
    std::vector<simulated_model> models;
    for (const block_mouse_row &row : rows) {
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
        if (row.type == product::vask_air)
            interfaces = {{pointer}, {functions}, {control}};
        models.push_back({.name = row.name,
            .type = row.type,
            .interfaces = std::move(interfaces),
            .updating_interfaces = {{{1, 0, {{feature, 0, 65}}}}},
            .look = [row] { return mouse_look(mouse_key_layout(row.type), count_mouse_leds(row.type)); },
            .make = [row](const simulated_model &model) -> std::unique_ptr<simulated_device> {
                if (row.type == product::vask_air)
                    return std::make_unique<vask_air_mouse>(model, row);
                return std::make_unique<block_mouse>(model, row);
            }});
    }
    return models;
}
