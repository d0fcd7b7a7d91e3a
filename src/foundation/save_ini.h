#pragma once

#include <QMap>
#include <QVariant>

// Changes these values of an INI file, and removes the keys of invalid ones. When the system refuses that, it
// gives the reason and the file stays as it was.
QString save_ini(const QString &path, const QMap<QString, QVariant> &changes);

QString why_not_writable(const QString &folder); // the system's reason; empty when new files find room there

// Where the suite leaves a few notes beside the settings of the user's other programs.
QString get_user_notes(const QString &name);

// Earlier versions kept settings as "<name>.before" while they replaced them. After a crash those are whole.
void bring_back_settings();
