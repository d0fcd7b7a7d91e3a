#pragma once

#include "persistence/macro_layouts.h"
#include "persistence/macros.h"

class device_sounds;

// A macro that the user records on the keyboard itself.

constexpr int recording_done = 3; // of the steps that the keyboard reports
void announce_recording_step(device_sounds &sounds, int step);

void log_recording(const macro_data_t &macro);
// The name ends with the next free number.
void name_recording(macro_data_t &macro, const QVector<macro_group_t> *users_list);
