#pragma once

#include <QPolygonF>
#include <QString>
#include <QVector>

// Where the keys of a device lie, seen from above. The unit is the width of a letter key.

namespace key_section
{
enum id : quint8 { function_keys, macro_keys, thumb_keys, number_pad, main_keys };
}

struct layout_key {
    enum shape_kind : quint8 { cap, knob, button };

    int id = 0; // the same number names the same key on every keyboard
    QRectF place;
    QPolygonF outline; // of a key that is no rectangle
    shape_kind shape = cap;
    key_section::id section = key_section::main_keys;
    quint8 usage = 0; // what it types; 0: nothing
    int wire = -1; // its place in the keyboard's wiring, by which the firmware counts; -1: none
    QString label; // empty: the user's keyboard layout names it
    int name = 0; // the number of a text that names it
    QRectF caption; // of a mouse button: where beside the mouse it says what it does
    bool is_fixed = false; // no user can change what it does

    bool operator==(const layout_key &) const = default;
};

struct key_layout {
    QSizeF size;
    QVector<layout_key> keys; // row by row
    QPolygonF body; // of a mouse; a keyboard fills its whole size
    QVector<layout_key> caps = {}; // of a keyboard whose keys above are zones of light: they are only drawn

    bool operator==(const key_layout &) const = default;

    const layout_key *find(int id) const
    {
        for (const layout_key &key : keys)
            if (key.id == id)
                return &key;
        return nullptr;
    }
};
