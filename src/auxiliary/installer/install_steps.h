#pragma once

#include "updates/update_failure.h"

class system_setup;

// Where the installer works. Folders end with "/".
struct install_places {
    QString installation;
    QString user_data;

    QString packages() const { return user_data + "install/"; }
    bool are_sound() const; // both are absolute, and the first holds the suite
};

// Takes the note that the configuration program has left, and deletes it.
install_places read_hand_over();

// Ends the suite's programs and renews its files. After a failure the installation is as it was.
update_failure run_install(const install_places &places, system_setup &system);

void remove_update_files(); // the downloaded packages
