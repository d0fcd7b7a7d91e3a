#pragma once

#include <QRect>
#include <QString>

// What the suite asks the user's desktop to do.

bool open_file(const QString &path); // starts a program; shows anything else with the program meant for it
bool open_address(const QString &url);

// The system functions that a mouse button or key can carry, by the codes that devices report: folders (2 to
// 11), power and session (28 to 31), settings pages and tools (32 to 48). False for other codes, and when
// this desktop has nothing of the kind.
bool run_desktop_function(int code);

bool open_sound_settings(); // false when the desktop has no program for them
bool open_sound_devices(); // likewise, where a speaker or microphone that is switched off can be switched on

// The screen that holds a point, else the primary one.
QRect get_screen_area(const QPoint &point);
QRect get_free_screen_area(const QPoint &point); // without panels

// Windows belong to X11 also in a Wayland session, which would put notices and pop-ups anywhere. None draws
// with OpenGL: loading it would take half of the memory and of the start. Call it before the application
// object is made.
void use_plain_x11();

// Windows are as large as the desktop's scale says. Call it before the application object is made.
void follow_desktop_scale();

// Whether windows may be translucent. Without a compositor they show black in place of what is behind them.
bool is_transparency_shown();
