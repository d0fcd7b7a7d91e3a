#pragma once

#include <QColor>

#include <map>

// The colours of 120 keys as the Fenk keyboard takes and stores them. Each of red, green and blue has a
// palette of up to seven values, and each key a slot in it, from 1 on; 0 is a key without colour.
//
//     0    slots of the keys, a nibble each: 60 bytes for red, then green, then blue
//     180  the palettes' drive values, 3 x 7 bytes
//     201  their levels, a nibble each: 3 x 4 bytes

constexpr int color_block_size = 213;

QByteArray pack_color_block(const std::map<int, QColor> &by_key);
QColor color_in_block(const QByteArray &block, int key);
int slot_in_block(const QByteArray &block, int key, int channel); // 0 red, 1 green, 2 blue

QColor stored_color(int index); // the 31 colours that the keyboard knows by number; invalid beyond them
