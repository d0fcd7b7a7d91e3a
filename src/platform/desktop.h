#pragma once

#include <QRect>
#include <QString>

// What the suite asks the user's desktop to show.

bool open_file(const QString &path); // with the program that the user chose for such files
bool open_address(const QString &url);

// The system functions that a mouse button or key can carry: folders, settings pages, tools, power. The codes
// are those that the devices report. False for other codes and when this desktop has nothing of the kind.
bool run_desktop_function(int code);

bool open_sound_settings();

// The screen that holds a point, else the primary one.
QRect get_screen_area(const QPoint &point);
QRect get_free_screen_area(const QPoint &point); // without panels
