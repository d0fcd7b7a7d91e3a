#pragma once

// From now on the log also takes what this program, its modules and libraries complain about, such as a lost
// display, which ends the program. With all their output it tells, too, which request a device has refused
// and why, and each step of a firmware update.
void log_output(bool all);
