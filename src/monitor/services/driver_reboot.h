#pragma once

// An audio driver that was installed or removed works after the next start of the computer only. The mark is
// in the suite's settings, since the monitor may end before that.
void set_driver_reboot_mark();
bool is_driver_reboot_done(); // true when there is nothing to wait for; the mark goes then
