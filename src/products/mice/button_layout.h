#pragma once

#include <QByteArray>

// How a mouse keeps its macros.
enum class macro_kind {
    keys, // a list of keys in two reports
    units, // a stream of units in one, played by the mouse itself
    mcu_units, // the same for newer controllers, which count the repeats otherwise
};

// What the record of a mouse's buttons holds for each of them.
struct button_layout {
    int count = 0;
    int size = 3;
    int function_at = 0;
    int macro = 0x30; // the function that plays one
    macro_kind macros = macro_kind::keys;
    int macro_pause = 500; // ms that a mouse which plays macros needs to store one
    int first_at = 3;

    int place_of(int button) const { return first_at + button * size; }
    bool plays_macro(const QByteArray &record, int button) const
    {
        return quint8(record[place_of(button) + function_at]) == macro;
    }
};
