#pragma once

// The module runs in programs that have no table of texts, so it brings the suite's along. From this call on
// get_ui_text answers in the language given.
void set_module_language(int language);
int get_module_language();

namespace text
{
enum id {
    firmware_update = 3701,
    update_firmware,
    update,
    recover,
    reset,
    firmware_version, // of product %1
    do_not_unplug,
    hint_minute,
    hint_moment,
    hint_recovery,
    hint_ostra,
    hint_dongle_first, // of product %1
    hint_both_units, // of product %1
    hint_mouse_and_dongle,
    no_device,
    files_missing,
    device_closed,
    successful,
    plug_again,
    failed,
    ask_support, // at address %1
    files_damaged,
    unplug_one_headset,
    warning,
    confirm_headset,
    switch_mouse_off, // with address %1
    being_updated = 5380, // product %1
    other_update_runs,
    unplugged = 5400, // product %1
    plugged_again, // product %1
};
}
