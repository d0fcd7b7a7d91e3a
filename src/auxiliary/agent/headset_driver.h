#pragma once

class system_setup;

// A window that installs a headset's audio driver when the user says so. Returns when it is closed, and an
// installation under way has ended.
void offer_headset_driver(int type, system_setup &system);

// The installation itself, which takes a while. Gives the number of the text that tells how it went.
int install_headset_driver(int type, system_setup &system);
