#pragma once

#include "persistence/macro_layouts.h"

// The Nuvo SEL has eight places for macros, which the buttons of all its profiles share. Each is six packets:
//
//     51 08 40 <slot> <42 times its number, 2 bytes> EE 00 <42 bytes of the macro> <12 of its names> <sum>
//
// The macro has its rounds at 2 and its units from 14 on; the names are 40 bytes of group and 32 of its own.
namespace macro_slot
{
using packets = QVector<QByteArray>;
constexpr int count = 8;
constexpr int packet_step = 42;

packets empty();
mouse_macro_info_t unpack(const packets &slot);
packets pack(const mouse_macro_info_t &macro);

// A button's entry names the slot below the way to play it. -1 when it plays none.
int named_by(const QByteArray &entry);
QVector<int> all_named_by(const QByteArray &buttons); // in the order of the record
} // namespace macro_slot
