#pragma once

#include "persistence/macro_sync.h"

#include <QStringList>

// The other groups of the user's macros show among the functions once they were imported.
QStringList read_imported_groups();
void hide_imported_group(const QString &name); // its macros stay

// Adds the macros of these files to the user's. Answers the files that hold none.
QStringList import_macro_files(const QStringList &paths);
