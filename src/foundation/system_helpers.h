#pragma once

#include "platform/clock.h"
#include "platform/processes.h"

#include <QString>

QString get_app_dir(); // the folder of the programs, with "/" at the end
QString get_runtime_file(const QString &name); // a socket, lock or the like, where no other user can make it

// A target that cannot be replaced keeps its old content. Folders are given with "/" at the end.
void copy_file_over(const QString &source, const QString &target);
void copy_folder(const QString &source, const QString &target);

// Ends every program of this name; true when none is left. Events are served meanwhile.
bool find_and_stop_process(const QString &name, bool log);

// Takes over the scale that the user chose for the suite. Called before the application object exists.
void apply_scale_factor();

// The desktop's keyboard and mouse settings by number.
enum keyboard_param { KP_DELAY, KP_SPEED, KP_CARET_BLINK };
enum mouse_param {
    MP_SPEED,
    MP_WHEEL_CHARACTERS,
    MP_WHEEL_LINES,
    MP_DOUBLE_CLICK,
    MP_ACCELERATION,
    MP_TRAILS,
    MP_SWAPPED_BUTTONS,
};
void set_keyboard_param(int kind, int value);
double get_keyboard_param(int kind);
void set_mouse_param(int kind, double value);
double get_mouse_param(int kind);

// Scrolls a sheet sideways when the program is the spreadsheet that ignores a tilted wheel.
void emulate_scroll_left(const QString &program_path, int count);
void emulate_scroll_right(const QString &program_path, int count);

bool is_zirco_installed(); // the maker's other lighting application
