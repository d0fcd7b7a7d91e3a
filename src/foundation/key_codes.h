#pragma once

#include "platform/key_capture.h"
#include "platform/keys.h"

QString get_hook_key_name(const captured_key &key);

// "Shift + Ctrl + F5". Modifiers: bit 1 Shift, bit 2 Ctrl, bit 3 Alt, bit 4 Win; 1 stands for no combination.
QString get_hotkey_text(quint8 modifiers, quint8 usage);
