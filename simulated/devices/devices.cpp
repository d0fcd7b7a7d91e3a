#include "simulated/devices/devices.h"

std::vector<std::vector<simulated_model>> simulated_families()
{
    return {
        audio_chips(),
        block_mice(),
        core_keyboards(),
        charging_docks(),
        headsets(),
        kaldor2_keyboards(),
        kaldor2_tkls(),
        lit_pads(),
        microphones(),
        melo_200_mice(),
        nuvo_air_mice(),
        nuvo_se_mice(),
        mini_air_keyboards(),
        nuvo_sel_mice(),
        pelto_keyboards(),
        pro_keyboards(),
        radio_mice(),
        ror_avo_mice(),
        table_keyboards(),
    };
}
