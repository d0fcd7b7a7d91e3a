#pragma once

#include "contracts/agent_request.h"
#include "updates/update_failure.h"

#include <optional>

// Whether only the administrator can change this file, or a folder above it.
bool is_administrators_own(const QString &path);

// Has the agent of an installation do the administrator's share of the request that lies ready, after the
// system has asked the user. Returns when that is done; what the agent says goes into the log.
// An agent that users could have changed is never started that way. None: the user has said no.
std::optional<update_failure> run_as_administrator(const QString &installation, privagent_kind_e kind);
