#pragma once

#include "persistence/macro_layouts.h"

// Buttons and macros as the Melo 200 keeps them.
namespace melo_200
{
// A button is a type, a code and a further byte. The entry is the four bytes of the suite's record.
QByteArray encode_button(const char *entry, const macro_data_t &macro);
void decode_button(const QByteArray &triple, int button, char *entry); // what is unknown changes nothing

// Items of three bytes: a key or click that goes down or up, and the pause behind it.
QByteArray encode_macro(const macro_data_t &macro);
void decode_macro(const QByteArray &items, const QByteArray &triple, macro_data_t &macro);
} // namespace melo_200
