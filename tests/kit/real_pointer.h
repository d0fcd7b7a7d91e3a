#pragma once

#include <QCursor>
#include <QWidget>
#include <QtTest>

// Puts the desktop's own pointer on a widget. While a window opens, the desktop moves it about, and Qt may take
// it to be where it no longer is: only what the pointer itself has entered counts.
inline bool point_at(const QWidget &widget)
{
    return QTest::qWaitFor([&widget] {
        const QPoint center = widget.mapToGlobal(widget.rect().center());
        if (QCursor::pos() != center) {
            QCursor::setPos(center);
            return false;
        }
        QCoreApplication::processEvents(); // what the last move has brought about
        return widget.underMouse();
    });
}
