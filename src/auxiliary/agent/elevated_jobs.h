#pragma once

#include "auxiliary/agent/request_file.h"
#include "updates/update_failure.h"

#include <functional>

// The agent as pkexec starts it, with the kind of the request as its one argument. It opens no window, runs
// and loads nothing of a user's, and writes only inside its own installation; it speaks on its standard
// output.
update_failure do_elevated_job(privagent_kind_e kind);

// Deletes the products' folders of this installation, and tells of each.
update_failure remove_modules(const QVector<int> &types, const std::function<void(const QString &)> &tell);
