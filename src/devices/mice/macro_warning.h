#pragma once

class monitor_kernel_i;

// Newer firmware of the Vask XP Air keeps macros in another form. After an update this tells the user how to
// bring them over, unless there are none or he has asked not to see it again.
void show_warning_reset_macro(monitor_kernel_i *kernel, bool has_macros);
