#pragma once

#include <QString>

constexpr int unknown_minutes = 255;

// A battery table is an INI file of data/battery/ with a group for each kind of use. Its keys 1, 2, ... hold
// how many minutes each step of the level lasts, from the lowest on. The sum of so many steps; unknown where
// the table ends.
int battery_minutes(const QString &table, const QString &group, int steps);
QString brightness_group(int brightness); // "B_10" to "B_100"; none for a dark device
