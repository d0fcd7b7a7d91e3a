#pragma once

#include "keydeck/core/function_table.h"

class QSettings;
class settings_file;

// A function's settings in KeydeckSettings.ini and on the way to its twin. Both go column by column; with
// several levels, keys end in the level's number and each column of the stream begins with a count.

QString keydeck_settings_path();

function_settings load_settings(const smart_key_row &row, const QSettings &file); // defaults without a group
void save_settings(const smart_key_row &row, const function_settings &settings, settings_file &file);

void write_settings(const smart_key_row &row, const function_settings &settings, QDataStream &out);
bool read_settings(const smart_key_row &row, function_settings &settings, QDataStream &in); // all or nothing
