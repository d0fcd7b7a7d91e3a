#include "utility/lighting/effect_page_style.h"

#include "contracts/effect_setting.h"
#include "foundation/chip_headsets.h"
#include "foundation/ui_text.h"

using namespace page_effect;

const effect_page_style mouse_page_style = {
    .page_name = "CMouse_Effect_Setting",
    .suffix = "",
    .orientation = Qt::Horizontal,
    .order = {orva, color_wave, color_cycle, snake, off, fully_lit, color_heartbeat, color_breathing,
        heartbeat, breathing, blinking, battery, zelvin, custom},
    .rules =
        {
            {.effect = off, .content = effect_rule::nothing},
            {.effect = custom, .content = effect_rule::nothing},
            {.effect = color_cycle,
                .colors = effect_rule::no_choice,
                .mode = effect_rule::leave_mode,
                .has_color_area = false},
            {.effect = fully_lit, .has_speed = false},
            {.effect = zelvin,
                .colors = effect_rule::no_choice,
                .mode = effect_rule::leave_mode,
                .has_color_area = false},
            {.effect = snake, .colors = effect_rule::themes_only, .mode = effect_rule::force_theme_mode},
            {.effect = orva,
                .colors = effect_rule::no_choice,
                .mode = effect_rule::leave_mode,
                .content = effect_rule::description},
            {.effect = color_wave,
                .colors = effect_rule::no_choice,
                .mode = effect_rule::leave_mode,
                .has_color_area = false},
            {.effect = battery,
                .colors = effect_rule::no_choice,
                .mode = effect_rule::leave_mode,
                .has_speed = false,
                .has_color_area = false,
                .content = effect_rule::nothing},
        },
    .highest_speed = 10,
    .tells_same_theme_again = false,
    .lacks_colors = is_chip_headset,
    .is_description_beside_keys = false,
};

const effect_page_style keyboard_page_style = {
    .page_name = "CKeyboard_Effect_Setting",
    .suffix = "_2",
    .orientation = Qt::Vertical,
    .order = {orva, color_wave, snake, off, fully_lit, heartbeat, breathing, blinking, color_heartbeat,
        color_breathing, fade, ripple, custom},
    .rules =
        {
            {.effect = off, .content = effect_rule::nothing},
            {.effect = fully_lit, .has_speed = false},
            {.effect = snake, .colors = effect_rule::themes_only, .mode = effect_rule::force_theme_mode},
            {.effect = orva,
                .colors = effect_rule::themes_only,
                .mode = effect_rule::force_theme_mode,
                .content = effect_rule::description},
            {.effect = color_wave,
                .colors = effect_rule::no_choice,
                .mode = effect_rule::force_theme_mode,
                .has_color_area = false},
            {.effect = custom, .content = effect_rule::nothing},
        },
    .highest_speed = 11,
    .tells_same_theme_again = true,
    .is_description_beside_keys = true,
};

effect_rule effect_page_style::rule_of(int effect) const
{
    const auto found = std::ranges::find(rules, effect, &effect_rule::effect);
    return found == rules.end() ? effect_rule{} : *found;
}

namespace
{
struct effect_look {
    int text;
    const char *icon;
};

const QMap<int, effect_look> looks = {
    {off, {426, "Off"}},
    {fully_lit, {63, "Fully-Lit"}},
    {blinking, {239, "Blinking"}},
    {breathing, {64, "Breathing"}},
    {heartbeat, {65, "Heartbeat"}},
    {zelvin, {0, "ZELVIN_FX"}},
    {snake, {238, "Snake"}},
    {color_breathing, {242, "Breathing"}},
    {color_heartbeat, {241, "Heartbeat"}},
    {orva, {236, "ORVA"}},
    {color_wave, {237, "Colorwave"}},
    {custom, {240, "Custom_setting"}},
    {color_cycle, {325, "Colorcycle_icon"}},
    {fade, {421, "Fade-FX"}},
    {ripple, {420, "Ripple-FX"}},
    {battery, {873, "Battery"}},
};
} // namespace

QString get_effect_name(int effect)
{
    return effect == zelvin ? "ZELVIN FX" : get_ui_text(looks[effect].text);
}

QString get_effect_icon(int effect)
{
    return QString("://graphics/key_illumination/effect_icon/%1.png").arg(looks[effect].icon);
}
