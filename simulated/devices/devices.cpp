#include "simulated/devices/devices.h"

std::vector<std::vector<simulated_model>> simulated_families()
{
    return {
        audio_chips(),
        block_mice(),
        nuvo_se_mice(),
        table_keyboards(),
    };
}
