#pragma once

#include <QMap>
#include <QString>

// The keys of a keyboard. The suite names a key by its HID usage (keyboard page), the system by its own input
// codes.

quint8 input_code_to_usage(int code); // the kernel's input event codes; 0 when unknown
int usage_to_input_code(quint8 usage);

// The name of a key in the user's keyboard layout: "A", "F5", "Right Shift", "Num 7". Empty when unknown.
QString get_usage_key_name(quint8 usage);

// The keys that type A to Z in the user's layout, by those that do so in the American one. A letter that the
// layout does not have is missing.
QMap<quint8, quint8> find_letter_keys();
