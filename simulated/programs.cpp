#include "simulated/programs.h"

#include "simulated/programs/chat_program.h"
#include "simulated/programs/studio_program.h"

const std::vector<simulated_program> &simulated_programs()
{
    static const std::vector<simulated_program> programs = {
        {"chat", "CHAT PROGRAM", [] { return std::make_unique<chat_program>(); }},
        {"studio", "STUDIO", [] { return std::make_unique<studio_program>(); }},
    };
    return programs;
}
