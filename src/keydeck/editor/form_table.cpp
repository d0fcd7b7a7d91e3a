#include "keydeck/editor/form_table.h"

const form_row &form_of(const smart_key_row &function)
{
    static const form_row common = {"keydeck_common_fm_c"};
    static const std::map<function_source, form_row> others = {
        {function_source::volume, {.name = common.name, .has_color_only = true}},
        {function_source::update, {.name = "vexlor_fm_c", .levels = {{"", 1029}}, .has_color_only = true}},
        {function_source::load,
            {.name = "keydeck_perf_fm_c",
                .levels = {{"low", 1017}, {"mid", 1018}, {"high", 1019}},
                .has_switches = true,
                .thresholds = {100, 100, 3853}}},
        {function_source::battery,
            {.name = "device_battery_fm_c",
                .levels = {{"warning", 732}, {"low", 1017}, {"mid", 1018}, {"high", 1019}},
                .has_switches = true}},
        {function_source::stream, {.name = "streaming_fm_c", .levels = {{"play"}}, .has_app = true}},
        {function_source::message,
            {.name = "instant_msg_func_fm_c",
                .levels = {{"new", 1045}, {"recent", 1046}, {"old", 1047}},
                .has_app = true,
                .has_switches = true,
                .thresholds = {60, 99, 1051}}},
        {function_source::call,
            {.name = "instant_call_func_fm_c",
                .levels = {{"incoming", 1048}, {"answer", 1049}, {"declining", 1050}},
                .has_app = true}},
    };
    const auto found = others.find(function.source);
    return found == others.end() ? common : found->second;
}

int clamp_threshold(const function_settings &settings, int level, int wanted, int highest)
{
    const bool is_last = level + 1 == settings.levels.size();
    const int below = settings.levels[level - 1].threshold;
    return std::max(
        below + 1, std::min(wanted, is_last ? highest : settings.levels[level + 1].threshold - 1));
}
