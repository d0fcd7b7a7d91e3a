#pragma once

#include "brush.h"
#include "description.h"

enum class button_state { normal, over, down, off };

// What a look has to draw: a field of this size, and the words of the description behind its name.
struct canvas {
    QPainter &p;
    QRectF area;
    QStringList words;
    const descriptions &book;

    QString word(int i) const { return words.value(i); }
    qreal number(int i, qreal otherwise = 0) const;
    bool says(const QString &word) const { return words.contains(word); }
    button_state state(
        int from = 0) const; // by the first word such as "normal", "hover", "active", "disable"
    void paint(const QString &look, const QRectF &place) const; // another look, as a description writes it
    void glyph(const QString &name, const QRectF &place, const QColor &line, const QColor &highlight,
        qreal width = 1.5) const;
};

using look = void (*)(canvas &);

// Every look by its name.
const QMap<QString, look> &looks();

// Each file of looks adds its own.
using look_list = QMap<QString, look>;
void add_control_looks(look_list &looks);
void add_icon_looks(look_list &looks);
void add_surface_looks(look_list &looks);
void add_profile_looks(look_list &looks);
void add_flag_looks(look_list &looks);
void add_scene_looks(look_list &looks);
void add_lighting_looks(look_list &looks);
void add_lit_desk_looks(look_list &looks);
void add_device_looks(look_list &looks);
