#pragma once

#include <QSettings>

#include <memory>

// An INI file that other programs write, too: QSettings alone may miss what they save while it reads. A
// damaged file is kept aside.
std::unique_ptr<QSettings> open_ini(const QString &path);

// For a file that is going to be saved over although not all of it could be read: the user's data stay beside
// it, under a name with ".damaged_". Asked again about the same unreadable part, by default the whole file,
// this does nothing.
void keep_aside(const QString &path, QByteArray unreadable = {});
