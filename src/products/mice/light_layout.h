#pragma once

#include "contracts/effect_setting.h"

#include <QRgb>

#include <array>

// A bit for each of these effects.
constexpr int effect_bits(std::initializer_list<int> effects)
{
    int bits = 0;
    for (const int effect : effects)
        bits |= 1 << effect;
    return bits;
}

// Fully lit, blinking, breathing and heartbeat, which most mice have.
constexpr int simple_effects = effect_bits(
    {page_effect::fully_lit, page_effect::blinking, page_effect::breathing, page_effect::heartbeat});

// The light of a mouse that the suite can feed: its LEDs, its place in the settings, and its frames.
struct light_layout {
    // The LEDs where they are, seen from above: a capital for each, row after row. Around them small
    // letters tell whose colour a place without an LED has.
    const char *leds = nullptr;
    const char *places = nullptr; // likewise, where the rows that the effects know are not how they lie
    int type = 0; // by which effects know the mouse; 0: its own

    // In the settings. What stands behind the colours is in the light record when there is one.
    int mode_at = 0;
    int own_modes = 0; // effect_bits of those that the mouse runs by itself
    int old_engine_mode = -1; // another number for the mode of the spatial effects
    bool streams_all_modes = false; // otherwise only that one
    int speed_at = 0;
    int fastest = 11; // on the page
    bool has_speed_steps = false; // 1 to 3, in place of the speed itself
    int colors_at = 0; // alpha, red, green, blue
    int color_step = 5; // from one to the next
    bool has_intensity = true; // otherwise the brightness serves as the alpha
    int brightness_at = 0;
    int state_at = 0; // whether all devices are lit, and how; 0: they are
    int selection_at = 0; // of the page's colours, where that is not the same byte
    int record_size = 0; // of the light record, one for each profile that only the suite keeps
    int own_brightness_at = 0; // in the settings all the same, for the mouse's own effects

    std::array<QRgb, 5> stage_colors = {}; // that announce a DPI stage; none: the usual ones

    bool is_strict = false; // after a frame that failed, the light waits for the user's next change
    quint8 frame_report = 0;
    int frame_size = 0;
    int frame_gap = 30; // ms at least from the end of a frame to the next
    int frame_step = 3; // from one colour to the next
    quint8 frame_filler = 0; // between them
    bool from_behind = false; // the last LED comes first
};
