#include "devices/mice/mouse_model.h"

#include "foundation/product_types.h"

#include <algorithm>

namespace
{
constexpr report_block settings_block(int size, int sum_at)
{
    return {.report = 6, .size = size, .sum_at = sum_at, .selector = 0x80, .profile_at = 2};
}

constexpr report_block buttons_block(int size, int sum_at)
{
    return {.report = 7, .size = size, .sum_at = sum_at, .selector = 0x90, .profile_at = 2};
}

constexpr report_block extra_block = {.report = 15, .size = 6};

constexpr mouse_model halm(int type)
{
    return {
        .type = type,
        .settings = settings_block(28, 26),
        .buttons = buttons_block(75, 0),
        .button_count = 24,
        .sensitivity = {.x = 4},
        .stages_at = 6,
        .stage_at = 12,
        .polling_rate_at = 13,
        .dpi = {.at = 7, .unit = 50, .highest = 5000},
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
        .button_count = 32,
        .sensitivity = {.x = 4, .y = 5},
        .stages_at = 6,
        .stage_at = 17,
        .polling_rate_at = 18,
        .dpi = {.at = 7, .unit = 100, .offset = 1, .highest = 8200},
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
        .button_count = 40,
        .sensitivity = {.x = 4, .y = 5},
        .stages_at = 6,
        .stage_at = 17,
        .polling_rate_at = 18,
        .dpi = {.at = 7, .width = 2, .unit = 1, .highest = 8200},
        .items = {extra, buttons, settings, side_button_library, side_buttons, custom_colors, macros},
        .reports_keys_too = true,
    };
}

constexpr mouse_model models[] = {
    {
        .type = product::vask_nuvo_vizor,
        .settings = settings_block(35, 33),
        .buttons = buttons_block(59, 57),
        .extra = extra_block,
        .button_count = 18,
        .sensitivity = {.x = 4, .y = 5},
        .stages_at = 6,
        .stage_at = 17,
        .polling_rate_at = 18,
        .dpi = {.at = 7, .unit = 100, .offset = 1, .highest = 12000},
    },
    {
        .type = product::vask_emp,
        .settings = settings_block(41, 39),
        .buttons = buttons_block(71, 69),
        .extra = extra_block,
        .button_count = 22,
        .sensitivity = {.x = 4, .y = 5},
        .stages_at = 6,
        .stage_at = 17,
        .polling_rate_at = 18,
        .dpi = {.at = 7, .unit = 100, .offset = 1, .highest = 8200},
        .knows_flip_shift = true,
    },
    halm(product::halm_gray),
    halm(product::halm_white),
    halm(product::halm_black),
    ostra(product::ostra),
    ostra(product::ostra_stand),
    brel(product::brel_black),
    brel(product::brel_white),
    {
        .type = product::pesk,
        .settings = {.report = 6, .size = 65, .sum_at = 50},
        .extra = {.report = 32, .size = 4},
        .sensitivity = {.x = 2},
        .stages_at = 3,
        .stage_at = 9,
        .polling_rate_at = 10,
        .dpi = {.at = 4, .unit = 50, .highest = 4000},
        .items = {mouse_item::settings, mouse_item::extra},
        .one_profile = true,
        .is_synced = false,
    },
};
} // namespace

int mouse_model::get_dpi(const QByteArray &record, int stage) const
{
    int value = 0;
    for (int byte = dpi.width - 1; byte >= 0; --byte)
        value = value << 8 | quint8(record[dpi.at + stage * dpi.width + byte]);
    return (value + dpi.offset) * dpi.unit;
}

void mouse_model::set_dpi(QByteArray &record, int stage, int value) const
{
    const int stored = std::clamp(value, (1 + dpi.offset) * dpi.unit, dpi.highest) / dpi.unit - dpi.offset;
    for (int byte = 0; byte < dpi.width; ++byte)
        record[dpi.at + stage * dpi.width + byte] = char(stored >> 8 * byte);
}

const mouse_model *find_mouse_model(int product_type)
{
    const auto found = std::find_if(std::begin(models), std::end(models),
        [product_type](const mouse_model &model) { return model.type == product_type; });
    return found == std::end(models) ? nullptr : found;
}
