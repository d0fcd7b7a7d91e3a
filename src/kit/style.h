#pragma once

class QWidget;

// The look of the suite: fonts, colours and the one style sheet (style.qss). Every program calls it once.
void load_style();

// The dynamic property "look" chooses a rule of the style sheet; forms write it into their .ui file.
void set_look(QWidget *widget, const char *look);
