#pragma once

#include "platform/key_capture.h"

// Keys by scan code and flags, as the lists of platform/keys.h have them.
quint8 scan_code_to_usage(quint8 scan_code, quint8 flags); // 0 when unknown
QString get_key_name(quint8 scan_code, quint8 flags); // "F5"; empty when unknown
QString get_hook_key_name(const captured_key &key);
