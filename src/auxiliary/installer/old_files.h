#pragma once

#include <QString>

// What earlier versions have left behind. Folders end with "/".
void remove_old_files(const QString &installation, const QString &user_data);

// Macros and settings that earlier versions kept elsewhere. An original goes only when its copy is there.
void take_over_old_data(const QString &user_data);
