#pragma once

#include "updates/update_failure.h"

#include <functional>

qint64 get_free_megabytes(); // where the user's downloads go

update_failure check_space_for_install();

bool write_installer_note(const QString &installation); // tells the installer what to renew

// Completes the unpacked packages with what the installer needs to run among them.
void prepare_installer(const QString &installation);

// Checks and unpacks the downloaded packages, and starts the installer among their files. It takes a while
// and tells how many packages are done. A package that proves bad is deleted.
update_failure hand_over_to_installer(const std::function<void(int done, int total)> &on_progress);
