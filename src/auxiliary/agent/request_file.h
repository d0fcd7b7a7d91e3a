#pragma once

#include "contracts/agent_request.h"

#include <optional>

#include <sys/types.h>

// A request as the agent reads it. A value that is no number counts as missing.
struct received_request {
    agent_request values;

    privagent_kind_e kind() const { return privagent_kind_e(values.value("privagent_kind", PK_NONE)); }
    QVector<int> modules() const; // the product types to uninstall, as far as they have a module
};

// Nothing unless the file is a plain one that this user alone can write, in a folder of his: no link.
std::optional<received_request> read_request(const QString &path, uid_t owner);
