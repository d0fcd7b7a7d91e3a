#include "platform/desktop.h"

#include <QGuiApplication>
#include <QScreen>

static const QScreen *find_screen(const QPoint &point)
{
    const QScreen *screen = QGuiApplication::screenAt(point);
    return screen ? screen : QGuiApplication::primaryScreen();
}

QRect get_screen_area(const QPoint &point)
{
    return find_screen(point)->geometry();
}

QRect get_free_screen_area(const QPoint &point)
{
    return find_screen(point)->availableGeometry();
}
