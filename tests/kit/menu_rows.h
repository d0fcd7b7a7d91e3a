#pragma once

#include <QApplication>
#include <QWidget>

// A row of an open menu, which is named after its text; null while there is none.
inline QWidget *find_row(const QString &text)
{
    for (QWidget *widget : QApplication::allWidgets())
        if (widget->isVisible() && widget->objectName() == text)
            return widget;
    return nullptr;
}
