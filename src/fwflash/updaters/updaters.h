#pragma once

#include "devices/base/firmware_version.h"
#include "fwflash/updaters/updater.h"

// One updater for each kind of boot loader, each in the file of its name.

// Those that speak to the device themselves
updater_maker make_legacy_updater, make_ostra_updater, make_ixu_air_updater, make_qir_updater,
    make_melo_200_updater, make_vintra_updater, make_nuvo_air_updater, make_nordic_mouse_updater;

// Those that leave it to a chip vendor's library
updater_maker make_pelto_updater, make_isp_updater, make_melo_200_dongle_updater, make_vask_pro_updater,
    make_nuvo_sel_updater;

// Those that leave it to a chip vendor's program
updater_maker make_tobu_orva_updater, make_nordic_dongle_updater, make_kaldor2_mini_air_updater;

// What two of the protocols can tell without an update.
std::optional<fw_info_t> get_ostra_loader_version(usb_address boot_loader);
bool check_ota_ready(int mouse, const update_context &context); // it is on its cable, and switched off
