#pragma once

class system_setup;

// What has to happen before the suite's files are removed from a computer: the system forgets it, and its
// programs end. The user's profiles, macros and settings stay. No step stops the others.
void prepare_removal(system_setup &system);
