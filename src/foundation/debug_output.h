#pragma once

// From now on the log also takes what this program, its modules and libraries write to the debug output:
// which request a device has refused and why, each step of a firmware update, and the complaints of
// libraries.
void log_debug_output();
