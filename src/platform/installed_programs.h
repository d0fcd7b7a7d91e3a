#pragma once

#include <QString>

#include <optional>

class QIcon;

// Programs that the user finds in the desktop's menu.
struct installed_program {
    QString name;
    QString path; // may be empty when the menu entry is no program of its own
};

std::optional<installed_program> find_installed_program(const QString &name); // whatever the letter case
bool start_menu_entry(const QString &desktop_file);
QIcon get_menu_icon(const QString &path); // empty for a program without an entry there
