#pragma once

#include "platform/system_setup.h"

// Tells the system of the version that has just been installed: drivers, tasks, registered libraries, entries
// for other programs. A step that fails or finds nothing stops no other.
void update_system(const QString &installation, system_setup &system);
