#pragma once

#include <QString>

// How sound is listened to and drawn.
struct sound_options {
    QString speaker = {}; // an audio_device's id; none: whichever is the default
    int spectrum_bins = 1024; // a power of two, from 128 to 8192
    QString range_name = {}; // of the colours; none: the default range
    int level_step = 9; // how much louder it gets from one colour to the next
    int sensitivity = 5; // 1 to 5; 0 is the middle
    float brightness = 1;
    int smoothing = 0; // so many moments go into one picture
    bool is_inverted = false; // the keys that the sound does not reach are lit
};
