#pragma once

#include "simulated/desk_item.h"

#include <functional>
#include <memory>

// A stand-in for an outside program or service. It runs inside the bench for as long as it lies on the desk.
struct simulated_program {
    const char *name; // how the bench calls it
    const char *title;
    std::function<std::unique_ptr<desk_item>()> start;
};

const std::vector<simulated_program> &simulated_programs();
