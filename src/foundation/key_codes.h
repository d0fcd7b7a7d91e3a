#pragma once

#include "platform/keys.h"

// "Shift + Ctrl + F5". Modifiers: bit 1 Shift, bit 2 Ctrl, bit 3 Alt, bit 4 Win; 1 stands for no combination.
QString get_hotkey_text(quint8 modifiers, quint8 usage);
