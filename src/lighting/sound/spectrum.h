#pragma once

#include "platform/sound_tap.h"

// How loud a moment of sound is, as a whole and band by band.

constexpr int highest_band = 90;

int level_of(const QVector<sound_tap::sample> &moment); // of the left side, up to 32768

bool is_spectrum_size(int bins); // a moment has twice as many samples

// The bands begin at the lowest frequency and grow wider with it.
QVector<int> bands_of(const QVector<sound_tap::sample> &moment, int count);
