#pragma once

#include "platform/sound_tap.h"

// How loud a moment of sound is, as a whole and band by band.

constexpr int spectrum_bins = 1024; // of a moment of twice as many samples
constexpr int highest_band = 90;

int level_of(const QVector<sound_tap::sample> &moment); // of the left side, up to 32768

// The bands begin at the lowest frequency and grow wider with it.
QVector<int> bands_of(const QVector<sound_tap::sample> &moment, int count);
