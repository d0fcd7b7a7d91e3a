#pragma once

#include "updates/update_failure.h"

#include <QStringList>

// Puts unpacked packages into the folder of the programs. Both folders end with "/".
//
// Nothing in the unpacked folder is trusted, so the administrator may do this for a user: the manifests are
// checked against the installation's key, and each file against its manifest while it is copied. The copies
// gather beside the installation, are completed with what stays, and change places with it in one step.
// Whenever this is cut off, the installation is wholly the old one or wholly the new one.
//
// Where the file system or the rights allow no such step, the checked copies are moved in one by one.
update_failure install_packages(const QString &unpacked, const QString &installation);

// Deletes a file or a folder of an installation. A link goes itself, never what it points to.
bool remove_entry(const QString &path);
