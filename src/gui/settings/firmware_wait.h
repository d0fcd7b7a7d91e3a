#pragma once

// A program that writes firmware must not be ended: its device would not start any more.
void ask_to_wait_for_firmware();

// For what ends the whole suite. True, and the user is asked to wait, while any program writes firmware.
bool must_wait_for_firmware();
