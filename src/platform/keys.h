#pragma once

#include <QString>

#include <array>

// The keys of a keyboard. The suite names a key by its HID usage (keyboard page); the macro and remapping
// dialogs also by scan code and flags, and the system by its own input codes.

struct hid_scan_code {
    quint8 usage;
    quint8 scan_code; // set 1, without prefix
    quint8 flags; // bit 0 extended key, bit 5 Alt held
};
extern const std::array<hid_scan_code, 123> hid_scan_code_table; // lookups take the first match

quint16 usage_to_scan_code(quint8 usage); // scan code, flags in the high byte; 0 when unknown

quint8 input_code_to_usage(int code); // the kernel's input event codes; 0 when unknown
int usage_to_input_code(quint8 usage);

// The name of a key in the user's keyboard layout: "A", "F5", "Right Shift", "Num 7". Empty when unknown.
QString get_usage_key_name(quint8 usage);
