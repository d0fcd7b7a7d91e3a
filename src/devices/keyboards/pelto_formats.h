#pragma once

#include "persistence/macro_layouts.h"
#include "products/keyboards/pelto_model.h"

// Keys and macros as a Pelto holds them.
//
// A key is {0, modifier, usage, modifier}, or a type and three bytes. A macro is {0, rounds} and then its
// events, each {bit 7 for a release and a time, usage}; a time of 0x7F has two more bytes. The plain Pelto
// counts the time after an event in tens of milliseconds, the FX the milliseconds before it.

QByteArray translate_key_matrix(const pelto_model &model, const QByteArray &matrix, bool option);
void parse_device_key_map(const pelto_model &model, const QByteArray &key_map, QByteArray &matrix);

QByteArray encode_device_macro(const pelto_model &model, const macro_data_t &macro); // as much as fits
// The keyboard does not keep the names of a macro.
void decode_device_macro(const pelto_model &model, const QByteArray &held, macro_data_t &macro);

// Gives a macro that was read from the keyboard the name under which the suite knows it, or a new one in the
// user's list.
void match_device_macro(
    const pelto_model &model, macro_data_t &macro, const QByteArray &held, QVector<macro_group_t> &list);
