#include "dormant/foundation/key_names.h"

#include "platform/keys.h"

quint8 scan_code_to_usage(quint8 scan_code, quint8 flags)
{
    for (const hid_scan_code &key : hid_scan_code_table)
        if (key.scan_code == scan_code && key.flags == flags)
            return key.usage;
    return 0;
}

QString get_key_name(quint8 scan_code, quint8 flags)
{
    const bool is_right_shift = scan_code == 0x36; // listed as an extended key, which it is not for everyone
    return get_usage_key_name(scan_code_to_usage(scan_code, is_right_shift ? 1 : flags & 1));
}

QString get_hook_key_name(const captured_key &key)
{
    return get_usage_key_name(key.usage);
}
