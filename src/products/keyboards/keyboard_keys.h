#pragma once

#include "products/base/key_table.h"
#include "products/keyboards/keyboard_model.h"

// Ids of keys that stand together in a record.
namespace key_zones
{
inline const QVector<int> upper_row = {2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16};
inline const QVector<int> above_arrows = {37, 38, 39, 59, 60, 61};
inline const QVector<int> up_and_down = {100, 120};
inline const QVector<int> flip_zone = {
    23, 24, 25, 26, 27, 46, 47, 48, 49, 50, 68, 69, 70, 71, 72, 88, 89, 90, 91, 92};
} // namespace key_zones

quint16 factory_function_with_fn(int place); // in the upper row

// The keys of the keyboards that keep them in tables; the records are numbered by keyboard_item.
//
//     key map        what each key types, by its place in the wiring
//     function keys  those of the upper row alone, then together with FN; without a number pad the keys above
//                    the arrows, Up and Down follow in both halves
//     Flip-Shift     the second function of twenty keys: 1 to 5, Q to T, A to G, Z to B; in the
//                    long table all others follow
//     thumb keys     T1 to T3 alone, then with Flip-Shift
//     macro keys     M1 to M5 alone, then with Flip-Shift
//     extension      the dial alone and with Flip-Shift; or mute key, light knob, volume knob, one that is
//                    free, the six keys above the arrows, and the two knobs with Flip-Shift
key_table keyboard_key_table(const keyboard_model &model);
