#pragma once

#include <QLabel>
#include <QPushButton>

// A widget of a profile form: its object name, its look in the style sheet, and the number of its text.
QPushButton *make_button(const QString &name, const char *look, int text = -1);
QLabel *make_label(const QString &name, const char *look, int text, const char *font = "EurostileHea 14");
QWidget *make_divider();

// For the focusNextPrevChild() of an open panel: Tab and the arrows stay among its widgets.
bool move_focus_within(const QWidget &panel, bool next);
