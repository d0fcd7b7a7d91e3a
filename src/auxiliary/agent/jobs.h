#pragma once

#include "auxiliary/agent/request_file.h"

class system_setup;

std::optional<received_request> take_request(); // of the own user, with lines in the log

bool needs_window(privagent_kind_e kind);

// Does the one job as the user, and returns when it is done.
void perform_request(const received_request &request, system_setup &system);
