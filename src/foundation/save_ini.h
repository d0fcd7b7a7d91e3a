#pragma once

#include <QMap>
#include <QVariant>

// Changes these values of an INI file, and removes the keys of invalid ones. When the system refuses that, it
// gives the reason and the file stays as it was: QSettings alone cuts off what finds no room on the disk, and
// reports success.
QString save_ini(const QString &path, const QMap<QString, QVariant> &changes);

// Where the suite leaves a few notes beside the settings of the user's other programs.
QString get_user_notes(const QString &name);
