#pragma once

#include "platform/key_capture.h"

#include <array>

// Keys by scan code and flags.

struct hid_scan_code {
    quint8 usage;
    quint8 scan_code; // set 1, without prefix
    quint8 flags; // bit 0 extended key, bit 5 Alt held
};
extern const std::array<hid_scan_code, 123> hid_scan_code_table; // lookups take the first match

quint16 usage_to_scan_code(quint8 usage); // scan code, flags in the high byte; 0 when unknown
quint8 scan_code_to_usage(quint8 scan_code, quint8 flags); // 0 when unknown
QString get_key_name(quint8 scan_code, quint8 flags); // "F5"; empty when unknown
QString get_hook_key_name(const captured_key &key);
