#pragma once

class monitor_kernel_i;

// Newer firmware of the Vask XP Air keeps macros in another form. Tells the user how to bring them over,
// unless he has asked not to see it again.
void show_warning_reset_macro(monitor_kernel_i *kernel);
