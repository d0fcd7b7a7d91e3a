#pragma once

#include <QFont>

// How a text looks, apart from the language. Written in forms as the dynamic property "font_role":
//     "EurostileHea 14", "EurostileMed 13 italic", "Eurostile 10 +1 bold", "EurostileHea 12 scaled"
// that is family, pixel size, letter spacing, and words.
struct font_role {
    QString family;
    int pixel_size = 12;
    int letter_spacing = 0;
    bool bold = false;
    QFont::Style style = QFont::StyleNormal;
    bool scaled = false; // two pixels smaller in languages whose texts grow long

    static font_role parse(const QString &text);
};

// The font for a role in a language: Chinese has families of its own.
QFont get_font(const font_role &role, int language);

// Binds the family names that the suite asks for to fonts of the system. Call once after QApplication.
void bind_fonts();
