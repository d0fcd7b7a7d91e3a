#include "simulated/programs.h"

const std::vector<simulated_program> &simulated_programs()
{
    static const std::vector<simulated_program> programs = {};
    return programs;
}
