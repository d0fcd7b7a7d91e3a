#pragma once

#include "fwflash/updaters/update_target.h"

// What the user may have to be told or asked before an update begins.
struct start_conditions {
    const char *missing_partner = nullptr; // the words that ask for it
    int audio_chips = 0; // that wait for firmware, when the target is such a headset
    bool lacks_rights = false;
};

start_conditions find_start_conditions(const update_target &target); // blocks

// Tells or asks the user where the conditions want that. Without the rights, the program is started anew with
// a request to go on by itself.
bool may_start(const update_target &target, const start_conditions &conditions, QWidget *window);

// True once for a device that such a request names. Blocks.
bool take_auto_burn_request(const update_target &target);
