#pragma once

#include "kit/eliding.h"

class QPushButton;
class slider_c;

// Small pieces that the lighting forms have in common.

// A line of text by its number, which is cut short where it does not fit.
elide_label_c *make_caption(const QString &name, int text, const char *look = "hint", int font_size = 12);
slider_c *make_light_slider(const QString &name, int lowest, int highest);
// The picture comes in the states of a button: <picture>_normal.png and so on.
QPushButton *make_icon_button(const QString &name, const QString &picture, QWidget *parent);
QWidget *make_panel(const QString &name, const char *look);
