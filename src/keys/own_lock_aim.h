#pragma once

#include "keys/key_functions.h"

// While such a button is held, its mouse works with a DPI value that the assignment itself names: the high
// byte stands in the place of a hotkey's modifiers, the low byte in that of its key.
namespace own_lock_aim
{
constexpr quint16 code = 0x020C;

constexpr function_word with_dpi(int dpi)
{
    return {code, quint8(dpi >> 8), quint8(dpi)};
}

constexpr int dpi_of(function_word word)
{
    return word.modifiers << 8 | word.usage;
}
} // namespace own_lock_aim
