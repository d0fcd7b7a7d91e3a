#pragma once

#include "fwflash/updaters/updater.h"

// Vendors' libraries that are started once and call back with their progress and result. They are another way
// to update the Vask XP Air and the devices of the maker's other lighting application.
updater_maker make_vask_xp_air_updater, make_zirco_updater, make_zirco_pair_updater;
