#include "keydeck/core/function_table.h"

int function_settings::level_of(qint64 value, int unit) const
{
    int level = 0;
    for (int i = 0; i < levels.size(); ++i)
        if (levels[i].is_used && value > qint64(levels[i].threshold) * unit)
            level = i;
    return level;
}

std::span<const smart_key_row> smart_key_rows()
{
    using enum function_source;
    constexpr int look = column_effect | column_speed | column_brightness | column_color;
    constexpr int graded = look | column_used | column_threshold;
    constexpr bool at_once = true;
    const QColor red(244, 0, 0), green(81, 255, 0), yellow(246, 255, 57), white(Qt::white);
    const auto rising = [&](int middle, int high) {
        return QVector<level_look>{{green}, {yellow, SKE_FULLY_LIT, middle}, {red, SKE_FULLY_LIT, high}};
    };
    const QVector<level_look> charge = {{red, SKE_BLINKING, 10}, {red, SKE_FULLY_LIT, 19},
        {yellow, SKE_FULLY_LIT, 49}, {green, SKE_FULLY_LIT, 50}};
    const auto one = [](const level_look &only) { return QVector<level_look>{only}; };

    // clang-format off
    static const smart_key_row rows[] = {
        {SKF_PROFILE1,         "Profile1",        504, profile,       look,                     {one({QColor(35, 25, 255)})}, at_once},
        {SKF_PROFILE2,         "Profile2",        504, profile,       look,                     {one({red})}, at_once},
        {SKF_PROFILE3,         "Profile3",        504, profile,       look,                     {one({green})}, at_once},
        {SKF_PROFILE4,         "Profile4",        504, profile,       look,                     {one({yellow})}, at_once},
        {SKF_PROFILE5,         "Profile5",        504, profile,       look,                     {one({white})}, at_once},
        {SKF_CYCLE_PROFILE,    "CycleProfile",    106, cycle_profile, 0,                        {one({.color = Qt::red, .speed = 1})}},
        {SKF_VEXLOR,           "Vexlor",          0,   update,        column_color,             {one({.color = QColor(125, 225, 228), .effect = SKE_BLINKING, .speed = 6})}, at_once},
        {SKF_MUTE_MIC,         "MuteMic",         126, mute,          look,                     {one({red, SKE_BREATHING})}},
        {SKF_MUTE_VOL,         "MuteVol",         966, mute,          look,                     {one({red, SKE_BREATHING})}},
        {SKF_NEXT_TRACK,       "NextTrack",       975, media,         look | column_app,        {one({white})}},
        {SKF_PREV_TRACK,       "PrevTrack",       976, media,         look | column_app,        {one({white})}},
        {SKF_PLAY_PAUSE,       "PlayPause",       129, media,         look | column_app,        {{{green}, {red}}}},
        {SKF_VOLUME_UP,        "VolumeUp",        124, volume,        look - column_brightness, {one({white})}, at_once},
        {SKF_VOLUME_DOWN,      "VolumeDown",      125, volume,        look - column_brightness, {one({white})}, at_once},
        {SKF_INSTANT_CALL,     "InstantCall_",    969, call,          look | column_app,        {{{white, SKE_BLINKING}, {green}, {red}}, app_id::chat}},
        {SKF_INSTANT_MSG,      "InstantMsg_",     968, message,       graded | column_app,      {rising(5, 20), app_id::chat}},
        {SKF_STREAMING,        "Streaming",       985, stream,        look | column_app,        {one({QColor(157, 20, 255), SKE_BREATHING}), app_id::studio}, at_once},
        {SKF_MOUSE_BATTERY,    "MouseBattery",    981, battery,       graded,                   {charge}, at_once},
        {SKF_KEYBOARD_BATTERY, "KeyboardBattery", 982, battery,       graded,                   {charge}, at_once},
        {SKF_HEADSET_BATTERY,  "HeadsetBattery",  983, battery,       graded,                   {charge}, at_once},
        {SKF_CPU_USAGE,        "CPU_USAGE",       978, load,          graded,                   {rising(50, 85)}},
        {SKF_GPU_USAGE,        "GPU_USAGE",       979, load,          graded | column_reading,  {rising(50, 85)}},
        {SKF_RAM_USAGE,        "RAM_USAGE",       980, load,          graded,                   {rising(50, 85)}},
    };
    // clang-format on
    return rows;
}
