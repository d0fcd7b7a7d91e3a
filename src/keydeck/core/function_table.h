#pragma once

#include "keydeck/core/interfaces.h"

#include <QVector>

#include <span>

// How a key looks at one level of its function: a low battery, a ringing call.
struct level_look {
    QColor color;
    int effect = SKE_FULLY_LIT;
    int threshold = 0; // the level holds above it
    bool is_used = true;
    int speed = 5; // 1 to 10
    int brightness = 255;

    bool operator==(const level_look &) const = default;
};

struct function_settings {
    enum reading_t : int { temperature = 0, load = 1 };

    QVector<level_look> levels;
    int app = app_id::none;
    int reading = load; // of the graphics card

    // The last level in use whose threshold lies below the value, else the first.
    int level_of(qint64 value, int unit = 1) const;
    bool operator==(const function_settings &) const = default;
};

// What a function lets the user set, keeps in its group of KeydeckSettings.ini, and tells its twin.
enum setting_column {
    column_app = 1,
    column_used = 2,
    column_threshold = 4,
    column_effect = 8,
    column_speed = 16,
    column_brightness = 32,
    column_color = 64,
    column_reading = 128,
};

enum class function_source {
    profile,
    cycle_profile,
    update,
    mute,
    volume,
    media,
    call,
    message,
    stream,
    battery,
    load
};

struct smart_key_row {
    int id;
    const char *group;
    int name; // a text number
    function_source source;
    int columns;
    function_settings defaults;
    bool sends_at_once = false; // else 300 ms after the last edit
};

std::span<const smart_key_row> smart_key_rows(); // by ascending id
