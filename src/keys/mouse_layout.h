#pragma once

#include "keys/key_layout.h"

#include <span>

// Whatever a finger can do on a mouse counts as a button.
enum class mouse_part : quint8 {
    left,
    right,
    middle,
    wheel_up,
    wheel_down,
    tilt_left,
    tilt_right,
    top_front, // behind the wheel
    top_rear,
    thumb_front,
    thumb_rear,
    thumb_low,
    right_front, // opposite the thumb
    right_rear,
    beside_left, // at the outer edge of the main buttons
    beside_right,
    paddle_up,
    paddle_down,
    fin_left,
    fin_right,
    plate, // the first of twelve under the thumb
};

// The id of a button is its place in the list, counted from 1.
key_layout mouse_layout(std::span<const mouse_part> buttons);
