#pragma once

#include "simulated/model.h"

// Each family of devices adds its rows here: a function that gives them, and its name in devices.cpp.
std::vector<simulated_model> audio_chips();
std::vector<simulated_model> block_mice();
std::vector<simulated_model> core_keyboards();
std::vector<simulated_model> charging_docks();
std::vector<simulated_model> headsets();
std::vector<simulated_model> kaldor2_keyboards();
std::vector<simulated_model> kaldor2_tkls();
std::vector<simulated_model> lit_pads();
std::vector<simulated_model> microphones();
std::vector<simulated_model> melo_200_mice();
std::vector<simulated_model> nuvo_air_mice();
std::vector<simulated_model> nuvo_se_mice();
std::vector<simulated_model> mini_air_keyboards();
std::vector<simulated_model> nuvo_sel_mice();
std::vector<simulated_model> pelto_keyboards();
std::vector<simulated_model> pro_keyboards();
std::vector<simulated_model> radio_mice();
std::vector<simulated_model> ror_avo_mice();
std::vector<simulated_model> table_keyboards();

std::vector<std::vector<simulated_model>> simulated_families();
