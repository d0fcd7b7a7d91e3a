#pragma once

#include "profile_view/shown_profile.h"

#include <functional>

// What opens below the buttons of a row. Each is made for one use, and goes when it is closed.

void open_below(QWidget *button, QWidget *popup, Qt::Alignment edge = Qt::AlignRight);

struct row_entry {
    const char *name;
    int text;
    std::function<void()> act;
    bool is_enabled = true;
    bool is_checked = false;
};
void open_row_menu(QWidget *button, const QVector<row_entry> &entries);
