#include "foundation/key_codes.h"

QString get_hotkey_text(quint8 modifiers, quint8 usage)
{
    static const char *const names[] = {"Shift", "Ctrl", "Alt", "Win"};

    if (modifiers == 1)
        return {};
    QStringList parts;
    for (int bit = 0; bit < 4; ++bit)
        if (modifiers & 2 << bit)
            parts += names[bit];
    if (usage != 0)
        parts += get_usage_key_name(usage);
    return parts.join(" + ");
}
