#pragma once

#include "platform/system_setup.h"

// Has the system run the program that gathers statistics, from now on and at each login, where it is
// installed.
void add_statistics_task(system_setup &system, const QString &installation);
